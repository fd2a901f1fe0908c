import type { AiToolForm } from '../../contracts/ai/tools.ts'
import type { BlogSettings } from '../../contracts/publishing/blog.ts'
import type { TranslationFeedbackTarget } from '../../feedback/reports/translationFeedback.ts'
import type { RequestDraft } from '../../feedback/requests/boardState.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import type { Attempt } from '../../transport/attempts.ts'
import { ownedByWindow } from '../../transport/session/deviceOwner.ts'
import type { ReferencedNote } from '../ai/buildReferenceNotesPrompt.ts'
import { StorageListState } from '../state/StorageListState.ts'

/** The comment that is being answered. */
export interface ReplyTarget {
  id: string
  name: string
  threadId: string
}

/** What a question to the assistant has beside its words. */
export interface Attached {
  /** Their ids in `questionPictures.ts`. */
  pictures?: string[]
  notes?: ReferencedNote[]
}

/** A question to the assistant whose answer had not begun. The service may have it. */
export interface SentQuestion extends Attached {
  id: string
  content: string
  /** Milliseconds since 1970. */
  sentAt: number
}

interface ChangedBlogSettings {
  changes: Partial<BlogSettings>
  /** What was stored in their place. */
  before: Partial<BlogSettings>
  /** Milliseconds since 1970. */
  changedAt: number
}

/** What a form holds that is more than a text. */
interface FormFields {
  /** A new feature request. */
  request?: RequestDraft
  /** The text for which a better translation is written. */
  translated?: TranslationFeedbackTarget
  blog?: ChangedBlogSettings
  /** A new tool for the assistant. */
  tool?: AiToolForm
}

/** A comment, a question to the assistant or a form that is not sent yet. */
export interface MessageDraft extends Attached {
  id: string
  /** The name of its field. */
  field: string
  content: string
  /** The same with its marks, where it has any. */
  contentRich?: unknown
  reply?: ReplyTarget
  fields?: FormFields
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: Attempt
  /** Those that were asked before `content`. */
  questions?: SentQuestion[]
  /** Who is to answer a question to the assistant: the service, or an agent on a computer. */
  answerer?: { runtime: string; deviceId: string }
}

/** The ids of all pictures of their questions. */
export const pictureIds = (drafts: readonly MessageDraft[]) =>
  drafts.flatMap((draft) => [draft, ...(draft.questions ?? [])]).flatMap(({ pictures = [] }) => pictures)

/** What a window has stored. Each letter is written at once: a crash would take all that was typed without a pause. */
export const messagesOf = (window?: string) =>
  new StorageListState<MessageDraft>({
    ...ownedByWindow('messageDrafts', window),
    example: { id: '', field: '', content: '' },
  })

export const messageDrafts = messagesOf()

/** The ids of the drafts that this window edits, by field. */
const editedDrafts = new Map<string, string>()

/** The ids of those that this page is sending. No field shows them, unless the page is closed before the answer. */
const onTheirWay = new Set<string>()

/** Continues a draft from before a reload. Another window has its own draft of the same field. */
function draftIdOf(field: string): string {
  const left = messageDrafts.list.findLast((draft) => draft.field === field && !onTheirWay.has(draft.id))
  const id = editedDrafts.get(field) ?? left?.id ?? randomUuid()
  editedDrafts.set(field, id)
  return id
}

export function messageDraft(field: string): MessageDraft {
  const id = draftIdOf(field)
  return messageDrafts.list.find((draft) => draft.id === id) ?? { id, field, content: '' }
}

export function changeMessageDraft(field: string, change: Partial<MessageDraft>) {
  const draft = { ...messageDraft(field), ...change }
  const others = messageDrafts.list.filter(({ id }) => id !== draft.id)
  messageDrafts.save(isFilled(draft) || draft.attempt ? [...others, draft] : others)
}

/** The fields that show what is stored, also if it comes late. Other forms read it when they open. */
const shownFields = new Set<string>()

/** The draft of a field that always shows it, such as one with `useUnsentText`. */
export function fieldDraft(field: string) {
  shownFields.add(field)
  return {
    field,
    read: () => messageDraft(field),
    change: (change: Partial<MessageDraft>) => changeMessageDraft(field, change),
    /** Shows what else waits for the field, once its message has arrived. */
    next() {
      if (!messageDrafts.list.includes(messageDraft(field))) editedDrafts.delete(field)
    },
  }
}

const isFilled = ({ content, reply, fields, questions, pictures, notes }: MessageDraft) =>
  Boolean(content || reply || fields || questions?.length || pictures?.length || notes?.length)

/** Keeps a message on the device while its field is used for the next one. Returns what removes it. */
export function keepWhileSending(message: Omit<MessageDraft, 'id'>) {
  const id = randomUuid()
  onTheirWay.add(id)
  messageDrafts.push({ ...message, id })
  return () => messageDrafts.removeByFind((draft) => draft.id === id)
}

/** Adds what a closed window has left. */
export function addMessages(drafts: readonly MessageDraft[]) {
  for (const { field } of drafts) {
    const shown = messageDrafts.list.find(({ id }) => id === editedDrafts.get(field))
    if (shownFields.has(field) && !shown?.content) editedDrafts.delete(field)
  }
  // A field shows the last one: what was written in this window.
  messageDrafts.save([...drafts, ...messageDrafts.list])
  joinMessages()
}

/** Joins what this window has of the same field, which shows one draft only. */
export function joinMessages() {
  const drafts: MessageDraft[] = []
  // An empty one would hide the others.
  for (const draft of messageDrafts.list.filter(isFilled)) {
    const index = drafts.findIndex((other) => isJoinable(other, draft))
    const former = drafts[index]
    if (former) drafts[index] = joined(former, draft)
    else drafts.push(draft)
  }
  if (drafts.length < messageDrafts.list.length) messageDrafts.save(drafts)
  messageDrafts.flush()
}

/** Forms stay apart, and so do answers to different comments, and comments that may have arrived. */
const isJoinable = (one: MessageDraft, other: MessageDraft) =>
  one.field === other.field &&
  [one, other].every(({ id, fields, attempt }) => !fields && !attempt && !onTheirWay.has(id)) &&
  one.reply?.id === other.reply?.id &&
  // It shows its draft already, and would overwrite what is joined to it.
  !editedDrafts.has(one.field)

const joined = (one: MessageDraft, other: MessageDraft): MessageDraft => ({
  ...one,
  ...other,
  content: [one.content, other.content].filter((text) => text.trim()).join('\n\n'),
  contentRich: [one, other].flatMap(({ contentRich = [] }) => contentRich),
  questions: [one, other].flatMap(({ questions = [] }) => questions),
  pictures: [one, other].flatMap(({ pictures = [] }) => pictures),
  notes: [one, other].flatMap(({ notes = [] }) => notes),
})
