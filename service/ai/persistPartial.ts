import type { MessagePart } from '../../src/contracts/ai/chat.ts'
import type { Database } from '../database/openDatabase.ts'
import { runningTurns } from './chat/RunningTurns.ts'
import { assertOwn } from './conversations.ts'

interface PartialAnswer {
  /** The conversation. Empty if its first question was stopped before its writer learned the name. */
  id: string
  cloudTurnId: string
  /** What the user saw when they stopped the answer. Undefined if another window may show more of it. */
  content?: string | undefined
}

/** Puts what the user saw in the place of what the service had stored of a stopped answer. */
export async function persistPartial(
  database: Database,
  ownerId: string,
  { id, cloudTurnId, content }: PartialAnswer,
) {
  await runningTurns.stop(ownerId, cloudTurnId)
  if (!id) return
  await assertOwn(database, ownerId, id)
  const answer = await database
    .selectFrom('conversationMessage')
    .select(['id', 'partsJson', 'eventsJson'])
    .where('conversationId', '=', id)
    .where('cloudTurnId', '=', cloudTurnId)
    .executeTakeFirst()
  // Stopped before it had said anything.
  if (!answer) return
  const stored: MessagePart[] = JSON.parse(answer.partsJson)
  const parts: MessagePart[] =
    content === undefined
      ? stored
      : [
          ...(content ? [{ type: 'text' as const, text: content }] : []),
          ...stored.filter(({ type }) => type !== 'text'),
        ]
  if (parts.length === 0 && answer.eventsJson === '[]') {
    // With an empty answer, the question could not be asked again.
    await database
      .deleteFrom('conversationMessage')
      .where('conversationId', '=', id)
      .where('id', '=', answer.id)
      .execute()
    return
  }
  await database
    .updateTable('conversationMessage')
    .set({ partsJson: JSON.stringify(parts), isUnfinished: 0 })
    .where('conversationId', '=', id)
    .where('id', '=', answer.id)
    .execute()
}
