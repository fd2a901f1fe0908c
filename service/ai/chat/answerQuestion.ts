import type { ChatStreamEvent } from '../../../src/contracts/ai/chat.ts'
import { askModel } from '../models/askModel.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { type ModelEvent, readCompletion } from '../models/readCompletion.ts'
import { type ChatTool, toModelTool } from './ChatTool.ts'
import type { StoredAnswer } from './StoredAnswer.ts'

interface Question {
  model: ModelServer
  messages: ModelMessage[]
  tools: ChatTool[]
  isThinking: boolean
  signal: AbortSignal
}

/** How often a model may use tools before it has to answer. */
const mostRounds = 6

/** Milliseconds between two reports of the reasoning: each holds all of it. */
const reasoningInterval = 150

type ToolEvent = Extract<ModelEvent, { type: 'tool' }>

/** The events of an answer, which is written down as they come. */
export async function* answerQuestion(
  question: Question,
  answer: StoredAnswer,
): AsyncGenerator<ChatStreamEvent> {
  const { model, messages, isThinking, signal } = question
  const toolMessages: ModelMessage[] = []
  for (let round = 0; ; round++) {
    const tools = round < mostRounds ? question.tools : []
    const calls: ToolEvent[] = []
    const response = await askModel(model, {
      messages,
      toolMessages,
      tools: tools.map(toModelTool),
      isThinking,
      signal,
    })
    const before = answer.text
    let reportedAt = 0
    let isReported = true
    for await (const event of readCompletion(response)) {
      if (event.type === 'tool') calls.push(event)
      else if (event.type === 'usage') await model.countUse('chat', event.tokens)
      else if (event.type === 'reasoning') {
        answer.addReasoning(event.text)
        isReported = Date.now() - reportedAt >= reasoningInterval
        if (!isReported) continue
        reportedAt = Date.now()
        yield { type: 'data-reasoning', data: answer.reasoning }
      } else {
        if (!isReported) yield { type: 'data-reasoning', data: answer.reasoning }
        isReported = true
        answer.text += event.text
        yield { type: 'text-delta', delta: event.text }
      }
      await answer.saveSometimes()
    }
    if (!isReported) yield { type: 'data-reasoning', data: answer.reasoning }
    if (calls.length === 0) return
    toolMessages.push({
      role: 'assistant',
      content: answer.text.slice(before.length),
      tool_calls: calls.map(({ id, name, arguments: text }) => ({
        id,
        type: 'function',
        function: { name, arguments: text },
      })),
    })
    for (const call of calls) yield* runTool(call, question, answer, toolMessages)
  }
}

async function* runTool(
  call: ToolEvent,
  { tools, signal }: Question,
  answer: StoredAnswer,
  toolMessages: ModelMessage[],
): AsyncGenerator<ChatStreamEvent> {
  const { id: toolCallId, name: toolName } = call
  yield { type: 'tool-input-start', toolCallId, toolName }
  const input = inputOf(call)
  yield { type: 'tool-input-available', toolCallId, input }
  const tool = tools.find(({ name }) => name === toolName)
  const output = await (
    tool?.run(input, signal) ?? Promise.reject(new Error('This tool does not exist.'))
  ).catch((error) => {
    if (signal.aborted) throw error
    return { error: error instanceof Error ? error.message : String(error) }
  })
  if (isPicture(output)) answer.image = output
  yield { type: 'tool-output-available', toolCallId, output }
  toolMessages.push({ role: 'tool', tool_call_id: toolCallId, content: JSON.stringify(output) })
}

function inputOf(call: ToolEvent): Record<string, unknown> {
  try {
    const input = JSON.parse(call.arguments || '{}')
    return typeof input === 'object' && input !== null ? input : {}
  } catch {
    return {}
  }
}

const isPicture = (output: unknown): output is NonNullable<StoredAnswer['image']> =>
  typeof output === 'object' && output !== null && 'attachmentId' in output && 'mediaType' in output
