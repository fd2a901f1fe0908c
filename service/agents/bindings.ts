import type { AgentRuntime } from '../../src/contracts/agents/vocabulary.ts'
import { assertOwn } from '../ai/conversations.ts'
import type { Database } from '../database/openDatabase.ts'
import { findDevice } from './devices.ts'

interface Place {
  conversationId: string
  deviceId: string
}

/** What the conversation's harness on this computer remembers it by. Null if there is nothing yet. */
export async function findBinding(database: Database, ownerId: string, { conversationId, deviceId }: Place) {
  await assertOwn(database, ownerId, conversationId)
  const binding = await database
    .selectFrom('agentBinding')
    .select(['runtime', 'bindingId'])
    .where('conversationId', '=', conversationId)
    .where('deviceId', '=', deviceId)
    .executeTakeFirst()
  return binding ?? null
}

export async function bindRuntime(
  database: Database,
  ownerId: string,
  binding: Place & { runtime: AgentRuntime; bindingId: string },
) {
  await assertOwn(database, ownerId, binding.conversationId)
  await findDevice(database, ownerId, binding.deviceId)
  const { runtime, bindingId } = binding
  await database
    .insertInto('agentBinding')
    .values(binding)
    .onConflict((conflict) =>
      conflict.columns(['conversationId', 'deviceId']).doUpdateSet({ runtime, bindingId }),
    )
    .execute()
}
