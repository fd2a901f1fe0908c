import { createHash, randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { conversationInputs } from '../../src/contracts/ai/aiInputs.ts'
import type { Conversation, ConversationDetail, StoredMessage } from '../../src/contracts/ai/conversation.ts'
import { findLastEvent, withAgentEvents } from '../agents/withAgentEvents.ts'
import { withDiskReserve } from '../database/diskReserve.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { messagesInOrder } from './chat/messagesInOrder.ts'
import { runningTurns } from './chat/RunningTurns.ts'
import { shareConversation } from './sharedConversations.ts'

const own = (database: Database, ownerId: string) =>
  database
    .selectFrom('conversation')
    .leftJoin('conversationShare', 'conversationShare.conversationId', 'conversation.id')
    .selectAll('conversation')
    .select('conversationShare.token')
    .where('ownerId', '=', ownerId)
    .where('deletedAt', 'is', null)

type Row = Awaited<ReturnType<ReturnType<typeof own>['executeTakeFirstOrThrow']>>

const toConversation = ({
  ownerId: _owner,
  deletedAt: _deletion,
  token,
  isPinned,
  createdAt,
  updatedAt,
  ...row
}: Row): Conversation => ({
  ...row,
  isPinned: isPinned === 1,
  isShare: token !== null,
  createdAt: new Date(createdAt),
  updatedAt: new Date(updatedAt),
})

/** Pinned ones first, then in the user's order, which has new ones on top. */
export async function listConversations(database: Database, ownerId: string): Promise<Conversation[]> {
  const rows = await own(database, ownerId).orderBy('isPinned', 'desc').orderBy('sortOrder', 'desc').execute()
  return rows.map(toConversation)
}

export async function assertOwn(database: Database, ownerId: string, id: string) {
  await database
    .selectFrom('conversation')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .where('deletedAt', 'is', null)
    .executeTakeFirstOrThrow(noSuchConversation)
}

/** For a page that has the `known` version already, without its messages. */
export async function readConversation(
  database: Database,
  ownerId: string,
  { id, known }: z.output<typeof conversationInputs.get>,
): Promise<ConversationDetail> {
  const row = await own(database, ownerId).where('conversation.id', '=', id).executeTakeFirst()
  if (!row) throw noSuchConversation()
  // Asked before the messages are read: an answer that ends meanwhile must not look cut off.
  const answers = runningTurns.listIn(id)
  const messages = await readMessages(database, id)
  const last = await database
    .selectFrom('conversationMessage')
    .select('isUnfinished')
    .where('conversationId', '=', id)
    .where('id', '=', messages.at(-1)?.id ?? '')
    .executeTakeFirst()
  // A later question may have its answer already. One that was replaced is gone, though its answer may run for a moment.
  const running = answers.findLast(({ questionId }) => messages.some(({ id }) => id === questionId))
  const lastAnswer = running ? 'running' : last?.isUnfinished ? 'cutOff' : null
  const state = { lastAnswer, runningTurnId: running?.id ?? null } as const
  const version = versionOf([row.title, state, await findLastEvent(database, id)], messages)
  const conversation = { ...toConversation(row), ...state, version }
  if (version === known) return { ...conversation, messages: [] }
  return { ...conversation, messages: await withAgentEvents(database, id, messages) }
}

const versionOf = (state: unknown, messages: readonly StoredMessage[]): string =>
  createHash('sha256')
    .update(JSON.stringify([state, messages]))
    .digest('base64')

export async function insertConversation(
  database: Database,
  ownerId: string,
  title: string,
): Promise<string> {
  const [id, createdAt] = [randomUUID(), Date.now()]
  const times = { sortOrder: createdAt, createdAt, updatedAt: createdAt }
  await database
    .insertInto('conversation')
    .values({ id, ownerId, title, isPinned: false, ...times })
    .execute()
  return id
}

/** Begins a conversation before its first question. */
export const createConversation = async (database: Database, ownerId: string, title: string) =>
  readConversation(database, ownerId, { id: await insertConversation(database, ownerId, title) })

export const noSuchConversation = () =>
  new TRPCError({ code: 'NOT_FOUND', message: 'This conversation does not exist.' })

export async function readMessages(database: Database, conversationId: string): Promise<StoredMessage[]> {
  const rows = await messagesInOrder(database, conversationId)
    .select(['id', 'role', 'partsJson', 'eventsJson', 'createdAt'])
    .execute()
  return rows.map(({ partsJson, eventsJson, createdAt, ...message }) => ({
    ...message,
    parts: JSON.parse(partsJson),
    agentEvents: JSON.parse(eventsJson),
    createdAt: new Date(createdAt),
  }))
}

/** Throws NOT_FOUND for other users' conversations too, so that their ids can't be probed. */
export async function changeConversations(
  database: Database,
  ownerId: string,
  ids: readonly string[],
  values: { title?: string; isPinned?: boolean; groupId?: string | null },
) {
  if (values.groupId) {
    const group = await database
      .selectFrom('conversationGroup')
      .select('id')
      .where('ownerId', '=', ownerId)
      .where('id', '=', values.groupId)
      .executeTakeFirst()
    if (!group) throw new TRPCError({ code: 'NOT_FOUND', message: 'This group does not exist.' })
  }
  const { numUpdatedRows } = await database
    .updateTable('conversation')
    .set(values)
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .where('deletedAt', 'is', null)
    .executeTakeFirst()
  if (numUpdatedRows === 0n) throw noSuchConversation()
}

/** Brings the named ones into this order. What was begun since their list was loaded stays above them. */
export async function orderConversations(database: Database, ownerId: string, ids: readonly string[]) {
  const { top } = await database
    .selectFrom('conversation')
    .innerJoin(listed(ids), 'listed.value', 'conversation.id')
    .select(({ fn }) => fn.max('sortOrder').as('top'))
    .where(isOwn(ownerId))
    .executeTakeFirstOrThrow()
  await database
    .updateTable('conversation')
    .from(listed(ids))
    .set({ sortOrder: sql`${top} - listed.key` })
    .whereRef('conversation.id', '=', 'listed.value')
    .where(isOwn(ownerId))
    .execute()
}

export const listGroups = (database: Database, ownerId: string) =>
  database
    .selectFrom('conversationGroup')
    .select(['id', 'name'])
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()

/** Sent again after a lost answer, it is there once, with its last name. */
export const createGroup = (
  database: Database,
  ownerId: string,
  { id = randomUUID(), name }: { id?: string; name: string },
) =>
  database
    .insertInto('conversationGroup')
    .values({ id, name, ownerId, createdAt: Date.now() })
    .onConflict((conflict) =>
      conflict.column('id').doUpdateSet({ name }).where('conversationGroup.ownerId', '=', ownerId),
    )
    .returning(['id', 'name'])
    .executeTakeFirstOrThrow(
      () => new TRPCError({ code: 'NOT_FOUND', message: 'This group does not exist.' }),
    )

/** Gives a conversation a link that shows what it holds now, or withdraws it. */
export async function setShare(
  database: Database,
  ownerId: string,
  { id, shared, isRenewed }: z.output<typeof conversationInputs.setShare>,
) {
  if (shared) {
    const { title, messages } = await readConversation(database, ownerId, { id })
    return shareConversation(database, { id, title, messages }, isRenewed)
  }
  await assertOwn(database, ownerId, id)
  const links = database.deleteFrom('conversationShare').where('conversationId', '=', id)
  await withDiskReserve(() => links.execute())
  return { shareToken: null, isNew: false }
}
