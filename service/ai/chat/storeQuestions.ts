import { randomUUID } from 'node:crypto'
import { sql } from 'kysely'
import type { MessagePart } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { insertConversation, noSuchConversation } from '../conversations.ts'
import type { ChatQuestion, SentMessage } from './chatRequest.ts'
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
  /** The messages that an edited question replaces. They stay until it has an answer: a provider may refuse it. */
  replaced: readonly string[]
  /** What was new, earlier questions that never arrived too. */
  added: readonly string[]
}

/** Stores each question of a request that is new. */
export async function storeQuestions(store: Store, request: ChatQuestion): Promise<StoredQuestions> {
  const { database, ownerId } = store
  const { replaceFrom, messages } = request
  const conversationId = request.conversationId ?? (await findStopped(database, ownerId, messages))
  if (request.conversationId) await assertOwn(database, ownerId, request.conversationId)
  const questions = await newQuestions(store, { messages, conversationId })
  return database.transaction().execute(async (rows) => {
    const id = conversationId ?? (await insertConversation(rows, ownerId, titleOf(messages)))
    const replaced = replaceFrom ? await findReplaced(rows, id, { replaceFrom, messages }) : []
    const notes = replaced[0]?.referencePrompt ?? ''
    for (const question of questions) await insertQuestion(rows, ownerId, id, question, notes)
    await rows.updateTable('conversation').set({ updatedAt: Date.now() }).where('id', '=', id).execute()
    return {
      conversationId: id,
      replaced: replaced.map((message) => message.id),
      added: questions.map((question) => question.id),
    }
  })
}

/**
 * The conversation of a first question that was stopped while its model loaded. The client has never learned its name,
 * and would begin a second one with the same question.
 */
async function findStopped(database: Database, ownerId: string, messages: readonly SentMessage[]) {
  const first = messages.find(({ role }) => role === 'user')
  const row = await database
    .selectFrom('conversation')
    .innerJoin('conversationMessage', 'conversationMessage.conversationId', 'conversation.id')
    .select('conversation.id')
    .where('ownerId', '=', ownerId)
    .where('conversationMessage.id', '=', first?.id ?? '')
    .executeTakeFirst()
  return row?.id
}

export async function assertOwn(database: Database, ownerId: string, id: string) {
  await database
    .selectFrom('conversation')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirstOrThrow(noSuchConversation)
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
    .execute()
  const ids = new Set(known.map(({ id }) => id))
  const questions: NewQuestion[] = []
  for (const [index, { id, role, parts }] of messages.entries()) {
    if (role === 'assistant' || isNotes(id) || ids.has(id)) continue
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

/** A message and all after it, but for those that the client still shows. */
async function findReplaced(
  rows: Database,
  conversationId: string,
  { replaceFrom, messages }: Pick<ChatQuestion, 'replaceFrom' | 'messages'>,
) {
  const stored = await rows
    .selectFrom('conversationMessage')
    .select(['id', 'referencePrompt'])
    .where('conversationId', '=', conversationId)
    .orderBy('position')
    .execute()
  const place = stored.findIndex(({ id }) => id === replaceFrom)
  const shown = new Set(messages.map(({ id }) => id))
  return place < 0 ? [] : stored.slice(place).filter(({ id }) => !shown.has(id))
}

export async function removeMessages(database: Database, conversationId: string, ids: readonly string[]) {
  if (ids.length === 0) return
  await database
    .deleteFrom('conversationMessage')
    .where('conversationId', '=', conversationId)
    .where('id', 'in', ids)
    .execute()
}

async function insertQuestion(
  rows: Database,
  ownerId: string,
  conversationId: string,
  { id, role, parts, pictures, referencePrompt }: NewQuestion,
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
