import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { Selectable } from 'kysely'
import { type AgentRunTurn, turnMessageIds } from '../../src/contracts/agents/desktopDevice.ts'
import type { AgentRuntime } from '../../src/contracts/agents/vocabulary.ts'
import { nextPosition } from '../ai/chat/storeQuestions.ts'
import { assertOwn } from '../ai/conversations.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'

export type AgentTurn = Selectable<Tables['agentTurn']>

/** No turn moves to another computer, so there is only the first. */
export const executorEpoch = 1

export async function findTurn(database: Database, ownerId: string, id: string): Promise<AgentTurn> {
  const turn = await database
    .selectFrom('agentTurn')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!turn) throw new TRPCError({ code: 'NOT_FOUND', message: 'This run does not exist.' })
  return turn
}

interface NewTurn {
  conversationId: string
  clientMessageId: string
  deviceId: string
  runtime: AgentRuntime
  input: string
  isRemote: boolean
}

/** Stores the question. A repeated request returns the same turn. */
export async function startTurn(
  database: Database,
  ownerId: string,
  { input, ...values }: NewTurn,
): Promise<AgentRunTurn> {
  const { conversationId, clientMessageId, deviceId, runtime } = values
  await assertOwn(database, ownerId, conversationId)
  const known = await database
    .selectFrom('agentTurn')
    .select(['id', 'isRemote', 'startedAt', 'endedAt'])
    .where('ownerId', '=', ownerId)
    .where('clientMessageId', '=', clientMessageId)
    .executeTakeFirst()
  // Without an answer to the first request, its computer never got it, and after a minute it was over.
  const isGivenUp = known?.isRemote === 1 && known.startedAt === null && known.endedAt !== null
  if (known && !isGivenUp) return { id: known.id, executorEpoch }
  const [id, createdAt] = [randomUUID(), Date.now()]
  await database.transaction().execute(async (rows) => {
    if (known) await deleteTurn(rows, conversationId, known.id)
    await rows
      .insertInto('agentTurn')
      .values({ ...values, id, ownerId, createdAt })
      .execute()
    await rows
      .insertInto('conversationMessage')
      .values({
        conversationId,
        id: turnMessageIds(id, values.isRemote).question,
        role: 'user',
        position: nextPosition(conversationId),
        partsJson: JSON.stringify([{ type: 'text', text: input }]),
        referencePrompt: '',
        eventsJson: '[]',
        createdAt,
      })
      .execute()
    await rows
      .updateTable('conversation')
      .set({ agentRuntime: runtime, agentDeviceId: deviceId, updatedAt: createdAt })
      .where('id', '=', conversationId)
      .execute()
  })
  return { id, executorEpoch }
}

async function deleteTurn(rows: Database, conversationId: string, id: string) {
  const { question, answer } = turnMessageIds(id, true)
  await rows
    .deleteFrom('conversationMessage')
    .where('conversationId', '=', conversationId)
    .where('id', 'in', [question, answer])
    .execute()
  await rows.deleteFrom('agentTurn').where('id', '=', id).execute()
}

/** Returns false if the computer has had the turn before. */
export async function markStarted(database: Database, id: string): Promise<boolean> {
  const { numUpdatedRows } = await database
    .updateTable('agentTurn')
    .set({ startedAt: Date.now() })
    .where('id', '=', id)
    .where('startedAt', 'is', null)
    .where('endJson', 'is', null)
    .executeTakeFirst()
  return numUpdatedRows > 0n
}
