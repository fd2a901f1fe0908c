import type { z } from 'zod'
import type { Note } from '../../src/contracts/notes/note.ts'
import type { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { readNote } from '../notes/readNotes.ts'
import { publishNote } from './blog/publishNote.ts'
import { rejectTrashed } from './rejectTrashed.ts'
import { newShareToken } from './shareToken.ts'
import { writeShare } from './writeShare.ts'

/**
 * Creates a note's link, or updates it. A missing password or expiry date is removed; other missing settings stay. A
 * revoked link is never reused.
 */
export function shareNote(
  database: Database,
  ownerId: string,
  { id, isCancel, showOnProfile, ...share }: z.output<typeof noteInputs.shareNote>,
): Promise<Note> {
  return database.transaction().execute(async (transaction) => {
    const note = await readNote(transaction, ownerId, id)
    if (isCancel) {
      await transaction.deleteFrom('noteShare').where('noteId', '=', id).execute()
      return readNote(transaction, ownerId, id)
    }
    rejectTrashed('note', note)
    if (!note.shareEncryptedUrl) {
      // Readers of a former post know its address, and the new link may be for a few.
      await transaction
        .updateTable('noteShare')
        .set({ token: newShareToken() })
        .where('noteId', '=', id)
        .execute()
    }
    await writeShare(transaction, id, share)
    if (showOnProfile !== undefined) await publishNote(transaction, ownerId, id, { published: showOnProfile })
    return readNote(transaction, ownerId, id)
  })
}
