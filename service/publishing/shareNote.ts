import { sql } from 'kysely'
import type { z } from 'zod'
import type { noteInputs } from '../../src/contracts/inputs/noteInputs.ts'
import type { Note } from '../../src/contracts/note.ts'
import type { Database } from '../database/openDatabase.ts'
import { readNote } from '../notes/readNotes.ts'
import { newShareToken } from './shareToken.ts'

/**
 * Gives a note a link, or changes the one it has. An absent password or expiry is taken off; what else is absent stays. A
 * withdrawn link stays dead: the next one is new.
 */
export function shareNote(
  database: Database,
  ownerId: string,
  { id, isCancel, password, expireAt, theme, showAuthor }: z.output<typeof noteInputs.shareNote>,
): Promise<Note> {
  return database.transaction().execute(async (transaction) => {
    await readNote(transaction, ownerId, id)
    if (isCancel) {
      await transaction.deleteFrom('noteShare').where('noteId', '=', id).execute()
      return readNote(transaction, ownerId, id)
    }
    const chosen = {
      expiresAt: expireAt ? expireAt.getTime() : null,
      sealedPassword: password ? sql<string>`seal(${password})` : null,
      ...(theme && { theme }),
      ...(showAuthor !== undefined && { showAuthor: showAuthor ? (1 as const) : (0 as const) }),
    }
    await transaction
      .insertInto('noteShare')
      .values({ noteId: id, token: newShareToken(), theme: 'paper', showAuthor: 1, ...chosen })
      .onConflict((conflict) => conflict.column('noteId').doUpdateSet(chosen))
      .execute()
    return readNote(transaction, ownerId, id)
  })
}
