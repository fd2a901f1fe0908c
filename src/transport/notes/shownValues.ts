import type { Note } from '../../contracts/note.ts'
import type { UpdateNote } from './noteWrites.ts'

/** What an update shows at once. The rest of it, such as tags and files, comes with the service's answer. */
export function shownValues(input: UpdateNote): Partial<Note> {
  const values: Partial<Note> = { updatedAt: new Date().toISOString() }
  if (input.content !== undefined) values.content = input.optimisticContent ?? input.content
  if (input.title !== undefined) values.title = input.title
  if (input.isTop !== undefined) values.isTop = input.isTop
  if (input.archived !== undefined) values.archived = input.archived
  if (input.trashed !== undefined) values.trashed = input.trashed
  return values
}
