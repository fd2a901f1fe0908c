import type { Database } from '../database/openDatabase.ts'

/** What the statistics are about: all notes outside the trash. */
export const writtenNotes = (database: Database, ownerId: string) =>
  database
    .selectFrom('note')
    .innerJoin('noteIndex', 'noteIndex.noteId', 'note.id')
    .select(['note.createdAt', 'words'])
    .where('ownerId', '=', ownerId)
    .where('shelf', '!=', 'trash')
