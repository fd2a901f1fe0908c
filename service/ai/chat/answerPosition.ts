import type { Database } from '../../database/openDatabase.ts'

export interface AnswerPlace {
  database: Database
  conversationId: string
  /** The question that is answered. */
  questionId: string
}

/**
 * Behind the question and its earlier answers, even if another one was asked meanwhile. Null if the question is gone: it was
 * replaced, or its conversation deleted.
 */
export async function answerPosition({
  database,
  conversationId,
  questionId,
}: AnswerPlace): Promise<number | null> {
  const messages = database.selectFrom('conversationMessage').where('conversationId', '=', conversationId)
  const question = await messages.select('position').where('id', '=', questionId).executeTakeFirst()
  if (!question) return null
  const { next } = await messages
    .select(({ fn }) => fn.min('position').as('next'))
    .where('position', '>', question.position)
    .where('role', '!=', 'assistant')
    .executeTakeFirstOrThrow()
  const { last } = await messages
    .select(({ fn }) => fn.max('position').as('last'))
    .where('position', '<', next ?? Number.MAX_SAFE_INTEGER)
    .executeTakeFirstOrThrow()
  return last
}

/** Whether anybody can read the answer. A deleted conversation keeps its question for a while, so that it can come back. */
export async function isAsked({ database, conversationId, questionId }: AnswerPlace): Promise<boolean> {
  const question = await database
    .selectFrom('conversationMessage')
    .innerJoin('conversation', 'conversation.id', 'conversationId')
    .select('conversationMessage.id')
    .where('conversationId', '=', conversationId)
    .where('conversationMessage.id', '=', questionId)
    .where('deletedAt', 'is', null)
    .executeTakeFirst()
  return question !== undefined
}
