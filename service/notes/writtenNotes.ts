import type { Database } from '../database/openDatabase.ts'

/** The notes counted in statistics: all outside the trash. */
export const writtenNotes = (database: Database, ownerId: string) =>
  database
    .selectFrom('note')
    .innerJoin('noteIndex', 'noteIndex.noteId', 'note.id')
    .select(['note.createdAt', 'words'])
    .where('ownerId', '=', ownerId)
    .where('shelf', '!=', 'trash')
