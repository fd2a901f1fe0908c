import type { z } from 'zod'
import type { conversationInputs } from '../../src/contracts/ai/aiInputs.ts'
import { assertOwn, readMessages } from './conversations.ts'
import { askForText } from './models/askForText.ts'
import { findChatModel, type Owner } from './models/findModels.ts'
import { followupPrompt } from './models/followupPrompt.ts'

/** Milliseconds. Suggestions that take longer are dropped. */
const patience = 20_000

/** Requests by user. A model at home does one thing at a time, so the next question stops this one. */
const running = new Map<string, AbortController>()

export const stopFollowups = (ownerId: string) => running.get(ownerId)?.abort()

/** Three questions that could come next. */
export async function suggestFollowups(
  { database, settings, userId: ownerId }: Owner,
  { id, modelId }: z.output<typeof conversationInputs.followups>,
): Promise<string[]> {
  await assertOwn(database, ownerId, id)
  const model = await findChatModel(database, ownerId, settings, modelId)
  if (!model) return []
  stopFollowups(ownerId)
  const controller = new AbortController()
  running.set(ownerId, controller)
  const messages = await readMessages(database, id)
  // A question that was asked again has several answers.
  const recent = ['user', 'assistant'].flatMap(
    (speaker) => messages.findLast(({ role }) => role === speaker) ?? [],
  )
  const lines = recent.map(({ role, parts }) => {
    const text = parts.map((part) => (part.type === 'text' ? part.text : '')).join('')
    return `${role}: ${text.slice(0, 2000)}`
  })
  const signal = AbortSignal.any([controller.signal, AbortSignal.timeout(patience)])
  const question = { role: 'user' as const, content: `${lines.join('\n\n')}\n\n---\n${followupPrompt}` }
  const answer = await askForText(model, [question], 'chat', signal).catch(() => '')
  if (running.get(ownerId) === controller) running.delete(ownerId)
  return (
    answer
      .split('\n')
      // The mark of a list goes, and the number that a question begins with stays.
      .map((line) => line.replace(/^\s*(?:[-*•]\s*|\d+[.)]\s+)?/, '').trim())
      .filter((line) => line.length > 0 && line.length <= 200)
      .slice(0, 3)
  )
}
