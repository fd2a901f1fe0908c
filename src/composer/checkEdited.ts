import type { Note } from '../contracts/notes/note.ts'

/** The note has another text by now than the editor began with. */
export class ChangedElsewhereError extends Error {
  readonly current: Note

  constructor(current: Note) {
    super('The note was changed elsewhere')
    this.current = current
  }
}

export class InTrashError extends Error {}

/** By note: the text that this window has sent last. The service may have it although its answer was lost. */
const lastSent = new Map<string, string>()

/**
 * Checks before an edit is saved that it replaces only what its writer has seen: what the editor has read, or what this
 * window has sent since.
 */
export function checkEdited(current: Note, read: string, edited: string) {
  const seen = [read, edited, lastSent.get(current.id)]
  if (!seen.includes(current.content)) throw new ChangedElsewhereError(current)
  if (current.trashed) throw new InTrashError('The note is in the recycle bin')
  lastSent.set(current.id, edited)
}

/** For a text that no editor shows, or once an editor has begun with the latest one. */
export const forgetSent = (noteId: string) => lastSent.delete(noteId)
