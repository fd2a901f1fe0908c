import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import { defaultAvatarPath } from '../../src/contracts/accounts/defaultAvatar.ts'
import type { CommentMessage, CommentThread } from '../../src/contracts/notes/comment.ts'
import type { commentInputs } from '../../src/contracts/notes/commentInputs.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import { requireNote } from './readNotes.ts'

type Input<Name extends keyof typeof commentInputs> = z.output<(typeof commentInputs)[Name]>

const noSuchThread = () => new TRPCError({ code: 'NOT_FOUND', message: 'This comment does not exist.' })

const dateOrNull = (time: number | null) => (time === null ? null : new Date(time))

/** Messages on the user's notes, oldest first. */
const ownMessages = (database: Database, ownerId: string) =>
  database
    .selectFrom('commentMessage')
    .innerJoin('commentThread', 'commentThread.id', 'commentMessage.threadId')
    .innerJoin('note', 'note.id', 'commentThread.noteId')
    .innerJoin('user', 'user.id', 'commentMessage.authorId')
    .where('note.ownerId', '=', ownerId)
    .orderBy('commentMessage.createdAt')
    .selectAll('commentMessage')
    .select(['user.name', 'user.image'])

type MessageRow = Awaited<ReturnType<ReturnType<typeof ownMessages>['execute']>>[number]

const toMessage = (row: MessageRow): CommentMessage => ({
  id: row.id,
  ...(row.parentId !== null && { parentId: row.parentId }),
  content: row.content,
  contentRich: row.richJson === null ? null : readStored(row.richJson),
  createdAt: new Date(row.createdAt),
  editedAt: dateOrNull(row.editedAt),
  author: { id: row.authorId, name: row.name, image: row.image || defaultAvatarPath(row.authorId) },
})

/** Threads on the note are sorted newest first, inline threads oldest first. */
export async function listThreads(
  database: Database,
  ownerId: string,
  { noteId, scope, includeResolved }: Input<'list'>,
): Promise<CommentThread[]> {
  await requireNote(database, ownerId, noteId)
  let query = database.selectFrom('commentThread').selectAll().where('noteId', '=', noteId)
  if (scope) query = query.where('scope', '=', scope)
  if (!includeResolved) query = query.where('resolvedAt', 'is', null)
  const threads = await query.orderBy('createdAt', scope === 'NOTE' ? 'desc' : 'asc').execute()
  const messages = await ownMessages(database, ownerId).where('noteId', '=', noteId).execute()
  const byThread = Map.groupBy(messages, ({ threadId }) => threadId)
  return threads.map((thread) => ({
    id: thread.id,
    messages: (byThread.get(thread.id) ?? []).map(toMessage),
    createdAt: new Date(thread.createdAt),
    resolvedAt: dateOrNull(thread.resolvedAt),
    anchorText: thread.anchorText,
    anchor: thread.anchorJson === null ? null : JSON.parse(thread.anchorJson),
  }))
}

export async function readThread(database: Database, ownerId: string, id: string) {
  const thread = await database
    .selectFrom('commentThread')
    .innerJoin('note', 'note.id', 'commentThread.noteId')
    .where('note.ownerId', '=', ownerId)
    .where('commentThread.id', '=', id)
    .selectAll('commentThread')
    .executeTakeFirst()
  if (!thread) throw noSuchThread()
  return thread
}

const findMessage = async (database: Database, ownerId: string, id = '') =>
  ownMessages(database, ownerId).where('commentMessage.id', '=', id).executeTakeFirst()

async function readMessage(database: Database, ownerId: string, id: string) {
  const message = await findMessage(database, ownerId, id)
  if (!message) throw noSuchThread()
  return message
}

/** Sent again after a lost answer, a message is there once, with its last words. */
async function correctSent(
  database: Database,
  ownerId: string,
  message: Omit<Input<'createMessage'>, 'threadId'>,
) {
  const sent = await findMessage(database, ownerId, message.id)
  if (sent && sent.content !== message.content)
    await updateMessage(database, ownerId, { ...message, id: sent.id })
  return sent
}

const richJsonOf = (contentRich: unknown) => (contentRich == null ? null : JSON.stringify(contentRich))

/** Bytes of all comments on a note, which are read together. */
const longestComments = 5_000_000

/** Refuses a comment that would make those on its note too long. One that becomes shorter is always accepted. */
async function requireRoom(database: Database, threadId: string, growth: number) {
  if (growth <= 0) return
  const { length } = await database
    .selectFrom('commentThread')
    .leftJoin('commentMessage', 'commentMessage.threadId', 'commentThread.id')
    .where('noteId', '=', (eb) => eb.selectFrom('commentThread').select('noteId').where('id', '=', threadId))
    .select(sql<number>`total(octet_length(concat(content, richJson, anchorJson)))`.as('length'))
    .executeTakeFirstOrThrow()
  if (length + growth > longestComments) {
    throw new TRPCError({
      code: 'BAD_REQUEST',
      message: 'The comments on this note are too long for another one.',
    })
  }
}

const lengthOf = (...texts: (string | null)[]) => Buffer.byteLength(texts.join(''))

async function addMessage(
  database: Database,
  authorId: string,
  {
    id = randomUUID(),
    threadId,
    parentId = null,
    content,
    contentRich,
  }: Omit<Input<'createMessage'>, 'parentId'> & { parentId?: string | null },
): Promise<string> {
  const row = { id, threadId, parentId, authorId, content, richJson: richJsonOf(contentRich) }
  await requireRoom(database, threadId, lengthOf(content, row.richJson))
  await database
    .insertInto('commentMessage')
    .values({ ...row, createdAt: now(), editedAt: null })
    .execute()
  return id
}

export async function createThread(
  database: Database,
  ownerId: string,
  { noteId, scope, anchorId, anchorText, anchor, ...message }: Input<'createThread'>,
): Promise<CommentThread> {
  const id = await database.transaction().execute(async (transaction) => {
    await requireNote(transaction, ownerId, noteId)
    const sentBefore = await correctSent(transaction, ownerId, message)
    if (sentBefore) return sentBefore.threadId
    const known = await transaction
      .selectFrom('commentThread')
      .select('noteId')
      .where('id', '=', anchorId ?? '')
      .executeTakeFirst()
    // The editor looks up a suggestion's thread by this id. Once that is resolved, it knows of none.
    if (anchorId && known?.noteId === noteId && !anchorText) {
      await resolveThread(transaction, ownerId, { id: anchorId, resolved: false })
      await addMessage(transaction, ownerId, { threadId: anchorId, ...message })
      return anchorId
    }
    const threadId = (!known && anchorId) || randomUUID()
    await transaction
      .insertInto('commentThread')
      .values({
        id: threadId,
        noteId,
        scope,
        anchorText: anchorText ?? null,
        anchorJson: anchor ? JSON.stringify(anchor) : null,
        createdAt: now(),
        resolvedAt: null,
      })
      .execute()
    await addMessage(transaction, ownerId, { threadId, ...message })
    return threadId
  })
  const threads = await listThreads(database, ownerId, { noteId, scope, includeResolved: true })
  const created = threads.find((thread) => thread.id === id)
  if (!created) throw noSuchThread()
  return created
}

/** On note threads, replies without a parent belong to the first message. */
export async function createMessage(
  database: Database,
  ownerId: string,
  input: Input<'createMessage'>,
): Promise<CommentMessage> {
  const id = await database.transaction().execute(async (transaction) => {
    const thread = await readThread(transaction, ownerId, input.threadId)
    const sentBefore = await correctSent(transaction, ownerId, input)
    if (sentBefore) return sentBefore.id
    const messages = await ownMessages(transaction, ownerId).where('threadId', '=', thread.id).execute()
    if (input.parentId !== undefined && !messages.some(({ id }) => id === input.parentId))
      throw noSuchThread()
    const parentId = input.parentId ?? (thread.scope === 'NOTE' ? messages[0]?.id : null)
    // It was resolved on another device, and no list would show the answer.
    if (thread.resolvedAt !== null)
      await resolveThread(transaction, ownerId, { id: thread.id, resolved: false })
    return addMessage(transaction, ownerId, { ...input, parentId })
  })
  return toMessage(await readMessage(database, ownerId, id))
}

export async function updateMessage(
  database: Database,
  ownerId: string,
  { id, content, contentRich }: Input<'updateMessage'>,
): Promise<CommentMessage> {
  const old = await readMessage(database, ownerId, id)
  const richJson = richJsonOf(contentRich)
  await requireRoom(database, old.threadId, lengthOf(content, richJson) - lengthOf(old.content, old.richJson))
  await database
    .updateTable('commentMessage')
    .set({ content, richJson, editedAt: now() })
    .where('id', '=', id)
    .execute()
  return toMessage(await readMessage(database, ownerId, id))
}

/** Replies are kept: they move to the deleted message's parent, or the oldest one becomes the first message. */
export function deleteMessage(database: Database, ownerId: string, id: string): Promise<void> {
  return database.transaction().execute(async (transaction) => {
    const { threadId, parentId } = await readMessage(transaction, ownerId, id)
    const answers = await ownMessages(transaction, ownerId).where('parentId', '=', id).execute()
    const [oldest, ...others] = answers.map((answer) => answer.id)
    const moveTo = (parent: string | null, ids: string[]) =>
      transaction.updateTable('commentMessage').set({ parentId: parent }).where('id', 'in', ids).execute()
    if (oldest) await moveTo(parentId, [oldest])
    if (oldest && others.length > 0) await moveTo(parentId ?? oldest, others)
    await transaction.deleteFrom('commentMessage').where('id', '=', id).execute()
    const rest = await transaction
      .selectFrom('commentMessage')
      .select('id')
      .where('threadId', '=', threadId)
      .executeTakeFirst()
    if (!rest) await transaction.deleteFrom('commentThread').where('id', '=', threadId).execute()
  })
}

/** Idempotent: a thread is also deleted with its last message. */
export async function deleteThread(database: Database, ownerId: string, id: string) {
  await database
    .deleteFrom('commentThread')
    .where('id', '=', id)
    .where('noteId', 'in', (notes) => notes.selectFrom('note').select('id').where('ownerId', '=', ownerId))
    .execute()
}

export async function resolveThread(
  database: Database,
  ownerId: string,
  { id, resolved }: Input<'resolveThread'>,
) {
  await readThread(database, ownerId, id)
  await database
    .updateTable('commentThread')
    .set({ resolvedAt: resolved ? now() : null })
    .where('id', '=', id)
    .execute()
}
