import { TRPCError } from '@trpc/server'
import { eachInPieces } from '../database/inPieces.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { filesInUse } from './filesInUse.ts'
import { requireNote } from './readNotes.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/**
 * Permanently deletes one or all notes in the trash. Detaches their files, or deletes them too, unless they are shown
 * elsewhere.
 */
export async function removeNotes(
  storage: Storage,
  which: { id: string } | 'trash',
  deleteAttachments: boolean,
): Promise<void> {
  const { database, files, userId } = storage
  const trashed = database
    .selectFrom('note')
    .select('id')
    .where('ownerId', '=', userId)
    .where('shelf', '=', 'trash')
  const chosen = which === 'trash' ? trashed : trashed.where('id', '=', which.id)
  const attached = deleteAttachments
    ? await database.selectFrom('file').select('storedAs').where('noteId', 'in', chosen).execute()
    : []
  const notes = await chosen.execute()
  const removed: typeof attached = []
  let unused: string[] | undefined
  // With their notes: if the service ended before, nobody would know any more that they were to go.
  const deleteFiles = async (transaction: Database) => {
    // Once: each piece would read the texts of all other notes again, while everybody waits. A note that was restored meanwhile
    // may show files of others.
    if (!unused || (await hasRestored(transaction, notes))) {
      unused = await findUnused(transaction, userId, attached, { trash: which === 'trash' })
    }
    removed.push(...(await deleteDetached(transaction, unused)))
  }
  if (which === 'trash') {
    const deleteTrashed = (transaction: Database, { id }: { id: string }) =>
      transaction.deleteFrom('note').where('id', '=', id).where('shelf', '=', 'trash').execute()
    await eachInPieces(database, notes, deleteTrashed, deleteFiles)
  } else {
    await database.transaction().execute(async (transaction) => {
      await deleteNote(transaction, userId, which.id)
      await deleteFiles(transaction)
    })
  }
  files.removeAll(removed)
}

const hasRestored = async (database: Database, notes: readonly { id: string }[]) =>
  (await database
    .selectFrom('note')
    .select('id')
    .where('id', 'in', (eb) => eb.selectFrom(listed(notes.map(({ id }) => id))).select('value'))
    .where('shelf', '!=', 'trash')
    .executeTakeFirst()) !== undefined

async function deleteNote(database: Database, userId: string, id: string) {
  const { numDeletedRows } = await database
    .deleteFrom('note')
    .where('id', '=', id)
    .where('ownerId', '=', userId)
    .where('shelf', '=', 'trash')
    .executeTakeFirstOrThrow()
  if (numDeletedRows > 0n) return
  await requireNote(database, userId, id)
  // It was restored elsewhere, and may have gained much since.
  throw new TRPCError({ code: 'CONFLICT', message: 'This note is not in the recycle bin.' })
}

/** Deletes files that lost their conversation, unless they are shown or attached elsewhere. Returns those that are deleted. */
export const deleteUnused = async (
  transaction: Database,
  userId: string,
  attached: readonly { storedAs: string }[],
) => deleteDetached(transaction, await findUnused(transaction, userId, attached))

/** The names of those that nothing else shows. */
async function findUnused(
  database: Database,
  userId: string,
  attached: readonly { storedAs: string }[],
  except?: Parameters<typeof filesInUse>[2],
): Promise<string[]> {
  if (attached.length === 0) return []
  const shown = await filesInUse(database, userId, except)
  return attached.flatMap(({ storedAs }) => (shown.has(storedAs) ? [] : storedAs))
}

/** Returns those that are deleted. Their contents must outlive the transaction, which may fail. */
const deleteDetached = (transaction: Database, names: string[]): Promise<{ storedAs: string }[]> =>
  transaction
    .deleteFrom('file')
    .where('storedAs', 'in', (eb) => eb.selectFrom(listed(names)).select('value'))
    // A note that was restored since keeps its files.
    .where('noteId', 'is', null)
    .returning('storedAs')
    .execute()
