import { withoutQuestions } from '../../../src/contracts/ai/withoutQuestions.ts'
import { listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import { messagesInOrder } from './messagesInOrder.ts'
import { runningTurns } from './RunningTurns.ts'
import { findConversation } from './storeQuestions.ts'
import { titleOf } from './titleOf.ts'

/** Deletes questions with their answers. */
export async function removeQuestions(
  database: Database,
  conversationId: string,
  questionIds: readonly string[],
) {
  const rows = await messagesInOrder(database, conversationId).select(['id', 'role']).execute()
  const left = new Set(withoutQuestions(rows, questionIds))
  const removed = rows.filter((row) => !left.has(row)).map(({ id }) => id)
  await database
    .deleteFrom('conversationMessage')
    .where('conversationId', '=', conversationId)
    .where('id', 'in', database.selectFrom(listed(removed)).select('value'))
    .execute()
}

/** Deletes questions whose writer has asked others instead. A window that still shows them can't bring them back. */
export async function replaceQuestions(
  database: Database,
  conversationId: string,
  questionIds: readonly string[],
) {
  if (questionIds.length === 0) return
  await database.transaction().execute(async (rows) => {
    const formerTitle = await titleOfFirst(rows, conversationId)
    await removeQuestions(rows, conversationId, questionIds)
    await rows
      .updateTable('conversation')
      .set({ title: await titleOfFirst(rows, conversationId) })
      .where('id', '=', conversationId)
      // One that its owner has renamed keeps its name.
      .where('title', '=', formerTitle)
      .execute()
    await rows
      .insertInto('replacedQuestion')
      .columns(['conversationId', 'id'])
      .expression(
        // Selects nothing if the conversation was deleted meanwhile.
        rows
          .selectFrom(['conversation', listed(questionIds)])
          .select(['conversation.id', 'value'])
          .where('conversation.id', '=', conversationId),
      )
      .orIgnore()
      .execute()
  })
}

async function titleOfFirst(database: Database, conversationId: string): Promise<string> {
  const first = await messagesInOrder(database, conversationId)
    .select(['role', 'partsJson'])
    .where('role', '=', 'user')
    .limit(1)
    .execute()
  return titleOf(first.map(({ role, partsJson }) => ({ role, parts: JSON.parse(partsJson) })))
}

interface StoppedEdit {
  /** What the user asked instead. */
  questionId: string
  replaces: readonly string[]
}

/** For an edited question that its user has stopped before the first word. If it never arrived, the old ones stay. */
export async function replaceByStopped(
  database: Database,
  ownerId: string,
  { questionId, replaces }: StoppedEdit,
) {
  const conversationId = await findConversation(database, ownerId, [questionId])
  if (conversationId) await replaceQuestions(database, conversationId, replaces)
}

/**
 * After a lost connection, its writer sees again what an edited question was to replace. From then on it either has an answer
 * that shows, or will never have one: it would delete the others behind its writer's back.
 */
export async function settleEdit(database: Database, ownerId: string, questionId: string) {
  const conversationId = await findConversation(database, ownerId, [questionId])
  if (conversationId) await runningTurns.settle(conversationId, questionId)
}
