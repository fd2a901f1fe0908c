import type { BlogSettings } from '../../contracts/publishing/blog.ts'
import type { TranslationFeedbackTarget } from '../../feedback/reports/translationFeedback.ts'
import type { RequestDraft } from '../../feedback/requests/boardState.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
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

/** A question to the assistant whose answer had not begun. The service may have it. */
export interface SentQuestion {
  id: string
  content: string
  /** Milliseconds since 1970. */
  sentAt: number
}

/** What a form holds that is more than a text. */
interface FormFields {
  /** A new feature request. */
  request?: RequestDraft
  /** The text for which a better translation is written. */
  translated?: TranslationFeedbackTarget
  /** The blog settings that were changed. */
  blog?: Partial<BlogSettings>
}

/** A comment, a question to the assistant or a form that is not sent yet. */
export interface MessageDraft {
  id: string
  /** The name of its field. */
  field: string
  /** The window that has written it. */
  window?: string
  content: string
  /** The same with its marks, where it has any. */
  contentRich?: unknown
  reply?: ReplyTarget
  fields?: FormFields
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: Attempt
  /** Those that were asked before `content`. */
  questions?: SentQuestion[]
}

export const messageDrafts = new StorageListState<MessageDraft>({
  ...owned('messageDrafts'),
  debounceMs: 400,
})

/** The ids of the drafts that this window edits, by field. */
const editedDrafts = new Map<string, string>()

/** Continues a draft from before a reload or from a closed window. Another open window keeps its own draft of the same field. */
function draftIdOf(field: string): string {
  const left = messageDrafts.list.find((draft) => draft.field === field && !isOpenElsewhere(draft.window))
  const id = editedDrafts.get(field) ?? left?.id ?? randomUuid()
  editedDrafts.set(field, id)
  return id
}

export function messageDraft(field: string): MessageDraft {
  const id = draftIdOf(field)
  return messageDrafts.list.find((draft) => draft.id === id) ?? { id, field, content: '' }
}

export function changeMessageDraft(field: string, change: Partial<MessageDraft>) {
  const draft = { ...messageDraft(field), ...change, window: windowId }
  const others = messageDrafts.list.filter(({ id }) => id !== draft.id)
  const isFilled = draft.content || draft.reply || draft.fields || draft.attempt || draft.questions?.length
  messageDrafts.save(isFilled ? [...others, draft] : others)
}
