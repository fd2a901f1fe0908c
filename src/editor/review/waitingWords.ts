import { bodyText, emptyBody } from '../marks/comments/commentBody.ts'
import type { CommentBody } from '../marks/comments/Discussion.ts'

/**
 * Comments that are written but not sent, by note and thread. They outlast their forms, which close with a press beside
 * them, and are gone with the page.
 */
const waiting = new Map<string, CommentBody>()

export const waitingWords = (form: string): CommentBody | undefined => waiting.get(form)

export function keepWords(form: string, body: CommentBody) {
  if (bodyText(body).trim()) waiting.set(form, body)
  else waiting.delete(form)
}

/** Puts back words that could not be sent, before what was written since. */
export function returnWords(form: string, body: CommentBody) {
  keepWords(form, [...body, ...(waiting.get(form) ?? [])])
}

/** Adds a letter that was typed before the form has opened. */
export function addLetter(form: string, letter: string) {
  const body = waiting.get(form) ?? emptyBody()
  const last = body.at(-1)?.children ?? []
  keepWords(form, [...body.slice(0, -1), { type: 'p', children: [...last, { text: letter }] }])
}

/** The form of a new comment on words of a note. */
export const newCommentForm = (noteId: string) => `${noteId} new`
