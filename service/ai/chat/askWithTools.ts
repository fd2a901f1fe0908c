import { askModel } from '../models/askModel.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { type ModelEvent, readCompletion } from '../models/readCompletion.ts'
import type { Said } from '../models/splitThoughts.ts'
import { type ChatTool, toModelTool } from './ChatTool.ts'

export interface Question {
  messages: ModelMessage[]
  tools: ChatTool[]
  isThinking?: boolean
  signal: AbortSignal
}

type AnswerEvent =
  | Said
  | { type: 'call'; id: string; name: string; input: Record<string, unknown> }
  | { type: 'result'; id: string; output: unknown }

type ToolCall = Extract<ModelEvent, { type: 'tool' }>

/** How often a model may use tools before it has to answer. */
const mostRounds = 6

/** What a model says and does. Runs the tools that it calls, and tells it what they answered. */
export async function* askWithTools(
  model: ModelServer,
  { tools, ...question }: Question,
): AsyncGenerator<AnswerEvent> {
  const toolMessages: ModelMessage[] = []
  for (let round = 0; ; round++) {
    const offered = round < mostRounds ? tools.map(toModelTool) : []
    const calls: ToolCall[] = []
    let text = ''
    const answer = await askModel(model, { ...question, toolMessages, tools: offered })
    for await (const event of readCompletion(model, answer)) {
      if (event.type === 'tool') calls.push(event)
      else {
        if (event.type === 'text') text += event.text
        yield event
      }
    }
    // Some models call tools that they were not offered, and would go on without end.
    if (calls.length === 0 || round === mostRounds) return
    toolMessages.push({
      role: 'assistant',
      content: text,
      tool_calls: calls.map(({ id, name, arguments: input }) => ({
        id,
        type: 'function',
        function: { name, arguments: input },
      })),
    })
    for (const call of calls) {
      const { id, name } = call
      const input = inputOf(call)
      yield { type: 'call', id, name, input }
      const output = await runTool(
        tools.find((tool) => tool.name === name),
        input,
        question.signal,
      )
      yield { type: 'result', id, output }
      toolMessages.push({ role: 'tool', tool_call_id: id, content: JSON.stringify(output) })
    }
  }
}

/** The model learns of a failure, and answers as well as it can without. */
async function runTool(tool: ChatTool | undefined, input: Record<string, unknown>, signal: AbortSignal) {
  if (!tool) return { error: 'This tool does not exist.' }
  try {
    return await tool.run(input, signal)
  } catch (error) {
    if (signal.aborted) throw error
    return { error: error instanceof Error ? error.message : String(error) }
  }
}

function inputOf(call: ToolCall): Record<string, unknown> {
  try {
    const input = JSON.parse(call.arguments || '{}')
    return typeof input === 'object' && input !== null ? input : {}
  } catch {
    return {}
  }
}
