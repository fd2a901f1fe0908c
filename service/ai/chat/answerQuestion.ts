import type { ChatGeneratedImage, ChatStreamEvent } from '../../../src/contracts/ai/chat.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { askWithTools, type Question } from './askWithTools.ts'
import type { StoredAnswer } from './StoredAnswer.ts'

/** Characters of reasoning a millisecond. Each report holds all of it, so that long ones come less often. */
const reasoningPace = 20

/** The events of an answer, which is written down as they come. */
export async function* answerQuestion(
  model: ModelServer,
  question: Question,
  answer: StoredAnswer,
): AsyncGenerator<ChatStreamEvent> {
  let reportedAt = 0
  let reported = ''
  function* reportReasoning(): Generator<ChatStreamEvent> {
    if (reported === answer.reasoning) return
    reportedAt = Date.now()
    reported = answer.reasoning
    yield { type: 'data-reasoning', data: reported }
  }
  for await (const event of askWithTools(model, question)) {
    if (event.type === 'reasoning') {
      answer.addReasoning(event.text)
      if (Date.now() - reportedAt >= answer.reasoning.length / reasoningPace) yield* reportReasoning()
    } else {
      yield* reportReasoning()
      if (event.type === 'text') {
        answer.text += event.text
        yield { type: 'text-delta', delta: event.text }
      } else if (event.type === 'call') {
        const { id: toolCallId, name: toolName, input } = event
        yield { type: 'tool-input-start', toolCallId, toolName }
        yield { type: 'tool-input-available', toolCallId, input }
      } else if (event.type === 'result') {
        const { id: toolCallId, output } = event
        if (isPicture(output)) answer.images.push(output)
        yield { type: 'tool-output-available', toolCallId, output }
      }
    }
    await answer.saveSometimes()
  }
  yield* reportReasoning()
}

const isPicture = (output: unknown): output is ChatGeneratedImage =>
  typeof output === 'object' && output !== null && 'attachmentId' in output && 'mediaType' in output
