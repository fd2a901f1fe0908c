import { changeMessageDraft, messageDraft } from '../../stores/unsent/messageDrafts.ts'
import { attemptOf } from '../../transport/attempts.ts'
import { bodyText, emptyBody, readBody } from '../marks/comments/commentBody.ts'
import type { CommentBody } from '../marks/comments/Discussion.ts'

/**
 * Comments that are written but not sent, by note and thread. They outlast their forms, which close with a press beside
 * them, and the page.
 */
export const waitingDraft = (form: string) => `words ${form}`

export function waitingWords(form: string): CommentBody | undefined {
  const { content, contentRich } = messageDraft(waitingDraft(form))
  return content ? readBody(contentRich, content) : undefined
}

export function keepWords(form: string, body: CommentBody) {
  const field = waitingDraft(form)
  const content = bodyText(body)
  const words = content.trim() ? { content, contentRich: body } : { content: '', contentRich: undefined }
  changeMessageDraft(field, { ...words, attempt: attemptOf(content, messageDraft(field).attempt) })
}

/** Puts back words that could not be sent, before what was written since. */
export function returnWords(form: string, body: CommentBody) {
  keepWords(form, [...body, ...(waitingWords(form) ?? [])])
}

/** Adds a letter that was typed before the form has opened. */
export function addLetter(form: string, letter: string) {
  const body = waitingWords(form) ?? emptyBody()
  const last = body.at(-1)?.children ?? []
  keepWords(form, [...body.slice(0, -1), { type: 'p', children: [...last, { text: letter }] }])
}

/** The form of a new comment on words of a note. */
export const newCommentForm = (noteId: string) => `${noteId} new`

export const replyForm = (noteId: string, threadId: string) => `${noteId} ${threadId}`
