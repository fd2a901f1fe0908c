import { owned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'

/** The comment that is being answered. */
export interface ReplyTarget {
  id: string
  name: string
  threadId: string
}

/** What somebody has written into a smaller field and not sent: a comment on a note, or a question to the assistant. */
export interface MessageDraft {
  /** Names the field. */
  id: string
  content: string
  reply?: ReplyTarget
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: { id: string; content: string; parentId?: string }
}

export const messageDrafts = new StorageListState<MessageDraft>({
  ...owned('messageDrafts'),
  debounceMs: 400,
})

export const messageDraft = (id: string): MessageDraft =>
  messageDrafts.list.find((draft) => draft.id === id) ?? { id, content: '' }

export function changeMessageDraft(id: string, change: Partial<MessageDraft>) {
  const draft = { ...messageDraft(id), ...change }
  const others = messageDrafts.list.filter((other) => other.id !== id)
  messageDrafts.save(draft.content || draft.reply ? [...others, draft] : others)
}
