import { sql } from 'kysely'
import type { Database } from '../../database/openDatabase.ts'

/** The messages of a conversation, each answer behind its question. */
export const messagesInOrder = (database: Database, conversationId: string) =>
  database
    .selectFrom('conversationMessage')
    .where('conversationId', '=', conversationId)
    .orderBy('position')
    // Answers have the position of what stood before them. Rows are numbered as they are inserted.
    .orderBy(sql`conversationMessage.rowid`)
