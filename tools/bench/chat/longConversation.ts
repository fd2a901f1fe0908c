import { longAnswer } from '../../../service/ai/models/demo/longAnswer.ts'
import type { Database } from '../../../service/database/openDatabase.ts'

const title = 'A long conversation'

/** Adds a conversation of questions and answers in turn that take up `megabytes`. */
export async function addConversation(
  database: Database,
  ownerId: string,
  { count, megabytes }: { count: number; megabytes: number },
) {
  const now = Date.now()
  const times = { createdAt: now, updatedAt: now, sortOrder: now }
  await database
    .insertInto('conversation')
    .values({ id: 'long', ownerId, title, isPinned: false, ...times })
    .execute()
  const answer = [...longAnswer((2 * megabytes * 1024 ** 2) / count)]
    .map(({ delta }) => delta.content)
    .join('')
  for (let position = 1; position <= count; position++) {
    const isQuestion = position % 2 === 1
    const text = isQuestion ? `Question ${position}` : `Answer ${position}\n\n${answer}`
    await database
      .insertInto('conversationMessage')
      .values({
        conversationId: 'long',
        id: `m-${position}`,
        role: isQuestion ? 'user' : 'assistant',
        position,
        partsJson: JSON.stringify([{ type: 'text', text }]),
        eventsJson: '[]',
        referencePrompt: '',
        createdAt: now,
      })
      .execute()
  }
  return title
}
