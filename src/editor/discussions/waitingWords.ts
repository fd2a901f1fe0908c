import { observable } from 'mobx'
import { bodyText } from './commentBody.ts'
import type { CommentBody } from './Discussion.ts'

/**
 * Comments that are written but not sent, by note and thread. They outlast their forms, which close with a press beside
 * them, and are gone with the page.
 */
const waiting = observable.map<string, CommentBody>({}, { deep: false })

export const waitingWords = (form: string): CommentBody | undefined => waiting.get(form)

export function keepWords(form: string, body: CommentBody) {
  if (bodyText(body).trim()) waiting.set(form, body)
  else waiting.delete(form)
}

/** Puts back words that could not be sent, before what was written since. */
export function returnWords(form: string, body: CommentBody) {
  keepWords(form, [...body, ...(waiting.get(form) ?? [])])
}
