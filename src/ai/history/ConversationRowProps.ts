import type { Conversation, ConversationGroup } from '../../contracts/ai/conversation.ts'

export interface ConversationRowProps {
  conversation: Conversation
  groups: readonly ConversationGroup[]
  isActive: boolean
  /** Undefined unless the selection mode is active. */
  isSelected: boolean | undefined
  isEditing: boolean
  onOpen: () => void
  onSelectMany: () => void
  onMove: (groupId: string | null) => void
  onEdit: () => void
  /** Called without a title to keep the old one. */
  onEdited: (title?: string) => void
  onPin: () => void
  onShared: () => void
  onDelete: () => void
  /** Moves the row up or down by one. */
  onStep?: (by: -1 | 1) => void
}
