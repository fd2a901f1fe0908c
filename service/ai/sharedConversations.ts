import { randomBytes } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type {
  ConversationDetail,
  SharedConversation,
  StoredMessage,
} from '../../src/contracts/ai/conversation.ts'
import type { Database } from '../database/openDatabase.ts'

type SharedContent = Pick<ConversationDetail, 'id' | 'title' | 'messages'>

/** Keeps what others may read: a conversation that goes on stays the user's own until it is shared again. */
export async function shareConversation(database: Database, content: SharedContent): Promise<string> {
  const { id: conversationId, title } = content
  const contentJson = JSON.stringify({ title, messages: content.messages.flatMap(forVisitors) })
  const share = { conversationId, contentJson, token: randomBytes(16).toString('hex'), createdAt: Date.now() }
  const { token } = await database
    .insertInto('conversationShare')
    .values(share)
    // The link that people already have shows the new state.
    .onConflict((conflict) => conflict.column('conversationId').doUpdateSet({ contentJson }))
    .returning('token')
    .executeTakeFirstOrThrow()
  return token
}

/** Questions, answers and their pictures, without reasoning, tools and notes. */
function forVisitors({ id, role, parts, createdAt }: StoredMessage): StoredMessage[] {
  if (role === 'system') return []
  return [{ id, role, parts: parts.filter(({ type }) => type !== 'data-references'), createdAt }]
}

export async function readSharedConversation(database: Database, token: string): Promise<SharedConversation> {
  const share = await database
    .selectFrom('conversationShare')
    .innerJoin('conversation', 'conversation.id', 'conversationShare.conversationId')
    .innerJoin('user', 'user.id', 'conversation.ownerId')
    .select(['conversation.id', 'contentJson', 'conversation.createdAt', 'user.name', 'user.image'])
    .where('token', '=', token)
    .executeTakeFirst()
  if (!share) throw new TRPCError({ code: 'NOT_FOUND', message: 'This conversation does not exist.' })
  const { id, contentJson, createdAt, name, image } = share
  return { id, ...JSON.parse(contentJson), createdAt: new Date(createdAt), account: { name, image } }
}
