import { TRPCError } from '@trpc/server'
import type { Note } from '../../src/contracts/notes/note.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { noSuchNote, readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

/** Returns all of these notes, each once, or none. */
export async function readNamedNotes(database: Database, ownerId: string, named: string[]): Promise<Note[]> {
  const ids = [...new Set(named)]
  const notes = await database
    .selectFrom(listed(ids))
    .innerJoin('note', 'note.id', 'listed.value')
    .where(isOwn(ownerId))
    .select('id')
    .execute()
  if (notes.length < ids.length) throw noSuchNote()
  if ((await shortenPage(database, notes)).length < notes.length) {
    const message = 'These notes are too long to be read together. Ask for fewer.'
    throw new TRPCError({ code: 'BAD_REQUEST', message })
  }
  return readNotes(database, ownerId, ids)
}
