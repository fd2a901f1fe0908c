import type { ChatRole } from './chat.ts'

/** Leaves out questions, each with its answers. */
export function withoutQuestions<Message extends { id: string; role: ChatRole }>(
  messages: readonly Message[],
  questionIds: readonly string[],
): Message[] {
  const ids = new Set(questionIds)
  let isLeftOut = false
  return messages.filter(({ id, role }) => {
    if (role !== 'assistant') isLeftOut = ids.has(id)
    return !isLeftOut
  })
}
