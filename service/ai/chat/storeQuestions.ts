import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { MessagePart } from '../../../src/contracts/ai/chat.ts'
import { listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { assertOwn, insertConversation } from '../conversations.ts'
import type { ChatQuestion, SentMessage } from './chatRequest.ts'
import { messagesInOrder } from './messagesInOrder.ts'
import { type NewPicture, storePicture } from './storePicture.ts'
import { titleOf } from './titleOf.ts'

interface Store {
  database: Database
  files: FileStore
  ownerId: string
}

interface NewQuestion extends Pick<SentMessage, 'id' | 'role'> {
  parts: MessagePart[]
  pictures: NewPicture[]
  /** The text of its notes; without one, an edited question keeps that of the old one. */
  referencePrompt: string
}

export interface StoredQuestions {
  conversationId: string
  /** The question to answer. */
  questionId: string
  /** The tool that it was asked with, if any. */
  toolId: string | null
  /** The questions that it replaces. They stay until it has an answer: a provider may refuse it. */
  replaces: readonly string[]
  /** What was new, earlier questions that never arrived too. */
  added: readonly string[]
}

/** Bytes. No model reads as much, and everybody who opens the conversation gets all of it. */
const longestConversation = 20_000_000

async function assertReadable(rows: Database, conversationId: string) {
  const { size } = await rows
    .selectFrom('conversationMessage')
    .select(sql<number>`total(octet_length(partsJson) + octet_length(referencePrompt))`.as('size'))
    .where('conversationId', '=', conversationId)
    .executeTakeFirstOrThrow()
  if (size <= longestConversation) return
  const message = 'This conversation is too long for another question. Begin a new one.'
  throw new TRPCError({ code: 'PAYLOAD_TOO_LARGE', message })
}

/** Stores each question of a request that is new. */
export async function storeQuestions(store: Store, request: ChatQuestion): Promise<StoredQuestions> {
  const { database, ownerId } = store
  const { replaces, messages } = request
  const first = messages.find(({ role }) => role === 'user')
  // The client has never learned the name of a conversation whose first question was stopped while its model loaded.
  const conversationId =
    request.conversationId ?? (await findConversation(database, ownerId, [first?.id ?? '', ...replaces]))
  if (request.conversationId) await assertOwn(database, ownerId, request.conversationId)
  const questions = await newQuestions(store, { messages, conversationId })
  return database.transaction().execute(async (rows) => {
    const id = conversationId ?? (await insertConversation(rows, ownerId, titleOf(messages)))
    const stored = await messagesInOrder(rows, id)
      .select(['id', 'role', 'referencePrompt', 'toolId'])
      .execute()
    const replaced = new Set(replaces)
    const former = stored.find((message) => replaced.has(message.id))
    const toolId = request.aiTool?.id ?? former?.toolId ?? null
    const notes = former?.referencePrompt ?? ''
    const added = questions.map((question) => ({ ...question, toolId }))
    for (const question of added) await insertQuestion(rows, ownerId, id, question, notes)
    if (added.length > 0) await assertReadable(rows, id)
    await rows.updateTable('conversation').set({ updatedAt: Date.now() }).where('id', '=', id).execute()
    const last = messages.findLast(({ role }) => role === 'user')
    const known = [...stored, ...added].filter(({ role }) => role === 'user')
    // Another device may have replaced the question that is to be answered again.
    const asked = known.find((question) => question.id === last?.id) ?? known.at(-1)
    return {
      conversationId: id,
      questionId: asked?.id ?? '',
      toolId: asked?.toolId ?? null,
      replaces,
      added: added.map((question) => question.id),
    }
  })
}

/** The conversation that has or had one of these questions. */
export async function findConversation(database: Database, ownerId: string, questionIds: readonly string[]) {
  const ids = () => database.selectFrom(listed(questionIds)).select('value')
  const row = await database
    .selectFrom('conversation')
    .leftJoin('conversationMessage as message', (join) =>
      join.onRef('message.conversationId', '=', 'conversation.id').on('message.id', 'in', ids()),
    )
    .leftJoin('replacedQuestion as replaced', (join) =>
      join.onRef('replaced.conversationId', '=', 'conversation.id').on('replaced.id', 'in', ids()),
    )
    .select('conversation.id')
    .where('ownerId', '=', ownerId)
    .where('deletedAt', 'is', null)
    .where((eb) => eb.or([eb('message.id', 'is not', null), eb('replaced.id', 'is not', null)]))
    .executeTakeFirst()
  return row?.id
}

/** The bytes of pictures are written before the transaction: it would hold up everybody else's. */
async function newQuestions(
  store: Store,
  { conversationId, messages }: Pick<ChatQuestion, 'conversationId' | 'messages'>,
): Promise<NewQuestion[]> {
  const known = await store.database
    .selectFrom('conversationMessage')
    .select('id')
    .where('conversationId', '=', conversationId ?? '')
    .unionAll(
      store.database
        .selectFrom('replacedQuestion')
        .select('id')
        .where('conversationId', '=', conversationId ?? ''),
    )
    .execute()
  const ids = new Set(known.map(({ id }) => id))
  const questions: NewQuestion[] = []
  for (const [index, { id, role, parts, isStored }] of messages.entries()) {
    if (role === 'assistant' || isNotes(id) || isStored || ids.has(id)) continue
    const before = messages[index - 1]
    const pictures: NewPicture[] = []
    const stored: MessagePart[] = []
    for (const part of parts) {
      const picture = part.type === 'file' ? await storePicture(store.files, part) : undefined
      if (picture) pictures.push(picture)
      stored.push(picture?.part ?? part)
    }
    const referencePrompt = before && isNotes(before.id) ? textOf(before) : ''
    questions.push({ id, role, parts: stored, pictures, referencePrompt })
  }
  return questions
}

/** The client sends the text of notes as a message before the question that they belong to. */
const isNotes = (id: string) => id.startsWith('refs-')

const textOf = ({ parts }: SentMessage) =>
  parts.map((part) => (part.type === 'text' ? part.text : '')).join('')

async function insertQuestion(
  rows: Database,
  ownerId: string,
  conversationId: string,
  { id, role, parts, pictures, referencePrompt, toolId }: NewQuestion & { toolId: string | null },
  replacedPrompt: string,
) {
  const hasNotes = parts.some(({ type }) => type === 'data-references')
  await rows
    .insertInto('conversationMessage')
    .values({
      conversationId,
      id,
      role,
      position: nextPosition(conversationId),
      partsJson: JSON.stringify(parts),
      referencePrompt: hasNotes ? referencePrompt || replacedPrompt : '',
      eventsJson: '[]',
      toolId,
      createdAt: Date.now(),
    })
    .execute()
  for (const { file } of pictures) {
    const row = { ...file, id: randomUUID(), ownerId, conversationId, noteId: null, position: 0 }
    await rows
      .insertInto('file')
      .values({ ...row, metadataJson: '{}', createdAt: Date.now() })
      .execute()
  }
}

/** Behind all other messages of the conversation. */
export const nextPosition = (conversationId: string) =>
  sql<number>`(SELECT ifnull(max(position), 0) + 1 FROM conversationMessage WHERE conversationId = ${conversationId})`
