import type { Database } from '../database/openDatabase.ts'
import { readConversation } from './conversations.ts'

/** Three short questions that could come next. */
export async function suggestFollowups(database: Database, ownerId: string, id: string): Promise<string[]> {
  await readConversation(database, ownerId, id)
  return []
}
