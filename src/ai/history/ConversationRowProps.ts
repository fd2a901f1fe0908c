import type { Conversation, ConversationGroup } from '../../contracts/ai/conversation.ts'

export interface ConversationRowProps {
  conversation: Conversation
  groups: readonly ConversationGroup[]
  isActive: boolean
  /** Undefined unless several are being selected. */
  isSelected: boolean | undefined
  isEditing: boolean
  onOpen: () => void
  onSelectMany: () => void
  onMove: (groupId: string | null) => void
  onEdit: () => void
  /** Without a title, the old one stays. */
  onEdited: (title?: string) => void
  onPin: () => void
  onShared: () => void
  onDelete: () => void
  /** Moves the row up or down by one. */
  onStep?: (by: -1 | 1) => void
}
