import { randomBytes } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { readAgentAnswer } from '../../src/agents/activity/readAgentAnswer.ts'
import type { MessagePart } from '../../src/contracts/ai/chat.ts'
import type {
  ConversationDetail,
  SharedConversation,
  StoredMessage,
} from '../../src/contracts/ai/conversation.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { filePath, storedNameOf } from '../files/filePath.ts'
import { openPicture } from '../publishing/openPicture.ts'
import type { Visit } from '../publishing/Visit.ts'

type SharedContent = Pick<ConversationDetail, 'id' | 'title' | 'messages'>

/** Keeps what others may read: a conversation that goes on stays the user's own until its link is renewed. */
export async function shareConversation(database: Database, content: SharedContent, isRenewed = false) {
  const { id: conversationId, title } = content
  const contentJson = JSON.stringify({ title, messages: content.messages.flatMap(forVisitors) })
  const share = { conversationId, contentJson, token: randomBytes(16).toString('hex'), createdAt: Date.now() }
  const { token } = await database
    .insertInto('conversationShare')
    .values(share)
    .onConflict((conflict) =>
      conflict.column('conversationId').doUpdateSet(isRenewed ? { contentJson } : { conversationId }),
    )
    .returning('token')
    .executeTakeFirstOrThrow()
  return { shareToken: token, isNew: token === share.token }
}

/** Questions, answers and their pictures, without reasoning, tools and notes. */
function forVisitors({ id, role, parts, agentEvents = [], createdAt }: StoredMessage): StoredMessage[] {
  if (role === 'system') return []
  const shown = parts
    .filter(({ type }) => type !== 'data-references')
    .map((part) =>
      part.type === 'text' ? { ...part, text: readAgentAnswer(part.text, agentEvents).text } : part,
    )
  return [{ id, role, parts: shown, createdAt }]
}

/** What the holder of a link reads. Its pictures open with tickets, as long as the conversation is shared. */
export async function readSharedConversation(visit: Visit, token: string): Promise<SharedConversation> {
  const share = await visit.database
    .selectFrom('conversationShare')
    .innerJoin('conversation', 'conversation.id', 'conversationShare.conversationId')
    .innerJoin('user', 'user.id', 'conversation.ownerId')
    .select([
      'conversation.id',
      'ownerId',
      'contentJson',
      'conversation.createdAt',
      'user.name',
      'user.image',
    ])
    .where('token', '=', token)
    .where('deletedAt', 'is', null)
    .executeTakeFirst()
  if (!share) throw new TRPCError({ code: 'NOT_FOUND', message: 'This conversation does not exist.' })
  const { id, ownerId, contentJson, createdAt, name } = share
  const content: Pick<SharedConversation, 'title' | 'messages'> = JSON.parse(contentJson)
  const own = await ownFiles(visit.database, ownerId, content.messages)
  const open = (path: string) => (own.has(path) ? visit.sharing.tickets.pathWithTicket(path, token) : path)
  const messages = content.messages.map((message) => ({
    ...message,
    parts: message.parts.map((part) => withOpenPicture(part, open)),
  }))
  const image = await openPicture(visit, { id: ownerId, image: share.image }, token)
  const account = { name, image: image || null }
  return { id, title: content.title, messages, createdAt: new Date(createdAt), account }
}

/** The paths of the owner's files in a conversation. A question can name any path, also that of somebody else's file. */
async function ownFiles(database: Database, ownerId: string, messages: readonly StoredMessage[]) {
  const named = messages.flatMap(({ parts }) => parts.flatMap((part) => storedNameOf(addressOf(part)) ?? []))
  const files = await database
    .selectFrom(listed(named))
    .innerJoin('file', 'file.storedAs', 'listed.value')
    .select('storedAs')
    .where(isOwn(ownerId))
    .execute()
  return new Set(files.map(filePath))
}

function addressOf(part: MessagePart): string {
  if (part.type === 'file') return part.url
  return part.type === 'data-generated-image' ? part.data.url : ''
}

function withOpenPicture(part: MessagePart, open: (path: string) => string): MessagePart {
  if (part.type === 'file') return { ...part, url: open(part.url) }
  if (part.type !== 'data-generated-image') return part
  return { ...part, data: { ...part.data, url: open(part.data.url) } }
}

/** Whether a conversation that is shared by this token shows this file of its owner, or their face. */
export async function isPictureShared(database: Database, token: string, storedAs: string): Promise<boolean> {
  const share = await database
    .selectFrom('conversationShare')
    .innerJoin('conversation', 'conversation.id', 'conversationShare.conversationId')
    .innerJoin('user', 'user.id', 'conversation.ownerId')
    .innerJoin('file', 'file.ownerId', 'conversation.ownerId')
    .select(['contentJson', 'image'])
    .where('token', '=', token)
    .where('deletedAt', 'is', null)
    .where('storedAs', '=', storedAs)
    .executeTakeFirst()
  const path = filePath({ storedAs })
  return share !== undefined && (share.image === path || share.contentJson.includes(`"${path}"`))
}
