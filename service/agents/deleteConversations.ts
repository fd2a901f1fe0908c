import { runningTurns } from '../ai/chat/RunningTurns.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { deleteUnused } from '../notes/removeNotes.ts'
import { type Log, stopTurn } from './turnEvents.ts'

/** Milliseconds until deleted conversations are gone. Whoever has deleted them can take that back meanwhile. */
const keptFor = 3_600_000

/** Nobody sees them any more, and what is being answered in them stops. */
export async function deleteConversations(log: Log, ownerId: string, ids: readonly string[]) {
  const { database } = log
  // First, or an agent would begin with the question that waits for the end of its turn.
  const deleted = await database
    .updateTable('conversation')
    .set({ deletedAt: Date.now() })
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .where('deletedAt', 'is', null)
    .returning('id')
    .execute()
  const turns = await database
    .selectFrom('agentTurn')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('conversationId', 'in', ids)
    .where('isRemote', '=', 1)
    .where('endedAt', 'is', null)
    .execute()
  for (const turn of turns) await stopTurn(log, turn)
  const answers = deleted.flatMap(({ id }) => runningTurns.listIn(id))
  await Promise.all(answers.map(({ id }) => runningTurns.stop(ownerId, id)))
}

/** Takes their deletion back. Their links open again. */
export async function restoreConversations(database: Database, ownerId: string, ids: readonly string[]) {
  await database
    .updateTable('conversation')
    .set({ deletedAt: null })
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .execute()
}

/** Removes what was deleted an hour ago, with its pictures, unless they are shown elsewhere. */
export async function clearAwayConversations(database: Database, files: FileStore) {
  const before = Date.now() - keptFor
  const old = database.selectFrom('conversation').where('deletedAt', '<', before)
  const owners = await old.select('ownerId').distinct().execute()
  for (const { ownerId } of owners) {
    const removed = await database.transaction().execute(async (transaction) => {
      const ids = old.where('ownerId', '=', ownerId).select('id')
      const pictures = await transaction
        .updateTable('file')
        .set({ conversationId: null })
        .where('conversationId', 'in', ids)
        .returning('storedAs')
        .execute()
      await transaction.deleteFrom('conversation').where('id', 'in', ids).execute()
      // With their conversations: if the service ended before, they would stay for good.
      return deleteUnused(transaction, ownerId, pictures)
    })
    files.removeAll(removed)
  }
}
