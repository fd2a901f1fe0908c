import { randomUUID } from 'node:crypto'
import { sql } from 'kysely'
import { agentEventSchema, type DurableAgentEvent } from '../../src/contracts/agents/agentEvent.ts'
import { turnMessageIds } from '../../src/contracts/agents/desktopDevice.ts'
import { parseAndCut } from '../../src/contracts/agents/parseAndCut.ts'
import { finalStatusOf } from '../../src/contracts/agents/vocabulary.ts'
import { answerPosition } from '../ai/chat/answerPosition.ts'
import { awardSparks } from '../companion/awardSparks.ts'
import type { Database } from '../database/openDatabase.ts'
import { refusal } from '../http/refusal.ts'
import { readNewestEvents } from './readEvents.ts'
import type { Relay } from './relay/Relay.ts'
import { type AgentTurn, executorEpoch } from './turns.ts'

/** Bytes of the texts that make up the answer of a run. Each report reads them again, so that older ones are left out. */
const longestAnswer = 5_000_000

export interface Log {
  database: Database
  relay: Relay
}

/** Stores what a computer reports of a turn, each event once, and tells those who follow it from afar. */
export async function appendEvents(log: Log, turn: AgentTurn, reported: readonly unknown[]) {
  await storeEvents(
    log,
    turn,
    reported.map((event) => checkEvent(turn, event)),
  )
}

function checkEvent(turn: AgentTurn, value: unknown): DurableAgentEvent {
  const event = parseAndCut(agentEventSchema, value)
  if (event.delivery !== 'durable') throw refusal('transient events are not stored')
  const { turnId, conversationId } = event
  if (turnId !== turn.id || conversationId !== turn.conversationId || event.executorEpoch !== executorEpoch) {
    throw refusal('the event belongs to another turn')
  }
  return event
}

/** Ends a turn that nobody else ends. Does nothing if it is over. */
export async function interruptTurn(log: Log, turn: AgentTurn) {
  await storeEvents(log, turn, [await interruptionOf(log.database, turn)])
}

async function interruptionOf(database: Database, turn: AgentTurn): Promise<DurableAgentEvent> {
  const { last } = await database
    .selectFrom('agentEvent')
    .select(sql<number>`ifnull(max(sequence), 0)`.as('last'))
    .where('turnId', '=', turn.id)
    .executeTakeFirstOrThrow()
  return {
    protocolVersion: 1,
    eventId: randomUUID(),
    conversationId: turn.conversationId,
    turnId: turn.id,
    executorEpoch,
    createdAt: new Date().toISOString(),
    visibility: 'user',
    sequence: last + 1,
    delivery: 'durable',
    type: 'turn.status',
    payload: { status: 'interrupted' },
  }
}

/** Also stops its computer, which would work on with nobody to see or stop it. */
export async function stopTurn(log: Log, turn: AgentTurn) {
  await interruptTurn(log, turn)
  if (turn.isRemote) log.relay.cancel(turn)
}

async function storeEvents({ database, relay }: Log, turn: AgentTurn, events: readonly DurableAgentEvent[]) {
  const stored = await database.transaction().execute(async (rows) => {
    const fresh: DurableAgentEvent[] = []
    for (const event of events) {
      // The first end holds: a computer may report its own after the turn was stopped.
      const end = finalStatusOf(event)
      if (end && !(await markEnded(rows, turn.id, event))) continue
      if (end === 'completed') await awardSparks(rows, turn.ownerId, 'AI_ANSWERED', turn.id)
      if (await insertEvent(rows, event)) fresh.push(event)
    }
    if (fresh.length > 0) {
      await storeAnswer(
        rows,
        turn,
        fresh.some(({ type }) => type === 'assistant.text.snapshot'),
      )
    }
    return fresh
  })
  if (turn.isRemote) await relay.publish(turn.ownerId, stored)
}

async function markEnded(rows: Database, turnId: string, event: DurableAgentEvent): Promise<boolean> {
  const { numUpdatedRows } = await rows
    .updateTable('agentTurn')
    .set({ endJson: JSON.stringify(event), endedAt: Date.now() })
    .where('id', '=', turnId)
    .where('endJson', 'is', null)
    .executeTakeFirst()
  return numUpdatedRows > 0n
}

async function insertEvent(rows: Database, event: DurableAgentEvent): Promise<boolean> {
  const { turnId, eventId, sequence, type } = event
  const { numInsertedOrUpdatedRows } = await rows
    .insertInto('agentEvent')
    .values({ turnId, eventId, sequence, type, eventJson: JSON.stringify(event) })
    .onConflict((conflict) => conflict.doNothing())
    .executeTakeFirst()
  return numInsertedOrUpdatedRows === 1n
}

/** The answer is there from the first event on, so that a conversation shows what a lost run has done. */
async function storeAnswer(rows: Database, turn: AgentTurn, hasNewText: boolean) {
  const { id, conversationId } = turn
  const { question: questionId, answer } = turnMessageIds(id, turn.isRemote === 1)
  // Behind another question, it would be deleted with that.
  const position = await answerPosition({ database: rows, conversationId, questionId })
  if (position === null) return
  const text = hasNewText ? await readAnswer(rows, id) : ''
  const partsJson = JSON.stringify([{ type: 'text', text }])
  await rows
    .insertInto('conversationMessage')
    .values({
      conversationId,
      id: answer,
      role: 'assistant',
      position,
      partsJson,
      referencePrompt: '',
      eventsJson: '[]',
      cloudTurnId: id,
      createdAt: Date.now(),
    })
    .onConflict((conflict) => {
      const existing = conflict.columns(['conversationId', 'id'])
      return hasNewText ? existing.doUpdateSet({ partsJson }) : existing.doNothing()
    })
    .execute()
}

/** The last text of each item, in the order in which the items began. */
async function readAnswer(rows: Database, turnId: string): Promise<string> {
  const texts = new Map<string, string>()
  for (const event of await readNewestEvents(rows, [turnId], longestAnswer, 'assistant.text.snapshot')) {
    if (event.type !== 'assistant.text.snapshot' || event.payload.phase === 'commentary') continue
    texts.set(event.itemId, event.payload.text)
  }
  return [...texts.values()].filter(Boolean).join('\n\n')
}
