import type { FileStore } from '../files/FileStore.ts'
import { interruptionOf, type Log } from './turnEvents.ts'

/** With their pictures, and the agents that work in them: those who follow these would wait for ever. */
export async function deleteConversations(
  { database, relay, files }: Log & { files: FileStore },
  ownerId: string,
  ids: readonly string[],
) {
  const running = await database
    .selectFrom('agentTurn')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('conversationId', 'in', ids)
    .where('isRemote', '=', 1)
    .where('endedAt', 'is', null)
    .execute()
  const ends = await Promise.all(running.map((turn) => interruptionOf(database, turn)))
  const pictures = await database
    .deleteFrom('file')
    .where('ownerId', '=', ownerId)
    .where('conversationId', 'in', ids)
    .returning('storedAs')
    .execute()
  await database.deleteFrom('conversation').where('ownerId', '=', ownerId).where('id', 'in', ids).execute()
  for (const turn of running) relay.cancel(turn)
  // Not earlier: who hears of it sends the question that waits, and an agent would begin with that.
  await relay.publish(ownerId, ends)
  for (const { storedAs } of pictures) await files.remove(storedAs)
}
