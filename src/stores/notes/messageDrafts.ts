import { owned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'

/** The comment that is being answered. */
export interface ReplyTarget {
  id: string
  name: string
  threadId: string
}

interface Attempt {
  id: string
  content: string
  /** The comment that it answers, or the words that it is about. */
  target?: string
}

/** What somebody has written into a smaller field and not sent: a comment, or a question to the assistant. */
export interface MessageDraft {
  /** Names the field. */
  id: string
  content: string
  /** The same with its marks, where it has any. */
  contentRich?: unknown
  reply?: ReplyTarget
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: Attempt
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
  messageDrafts.save(draft.content || draft.reply || draft.attempt ? [...others, draft] : others)
}
