import { askModel } from '../models/askModel.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { readCompletion } from '../models/readCompletion.ts'
import type { Said } from '../models/splitThoughts.ts'
import { readInput, type ToolCall } from '../models/toolCalls.ts'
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

/** How often a model may use tools before it has to answer. */
const mostRounds = 6

/** What a model says and does. Runs the tools that it calls, and tells it what they answered. */
export async function* askWithTools(
  model: ModelServer,
  { tools, ...question }: Question,
): AsyncGenerator<AnswerEvent> {
  const toolMessages: ModelMessage[] = []
  const toolRules = tools.flatMap(({ rule }) => rule ?? [])
  for (let round = 0; ; round++) {
    const calls: ToolCall[] = []
    let [text, thoughts] = ['', '']
    const known = { toolMessages, toolRules, tools: tools.map(toModelTool), mustAnswer: round === mostRounds }
    const answer = await askModel(model, { ...question, ...known })
    for await (const event of readCompletion(model, answer)) {
      if (event.type === 'tool') calls.push(event)
      else {
        if (event.type === 'text') text += event.text
        else if (event.isExpectedBack) thoughts += event.text
        yield event
      }
    }
    // Some models call tools that they were not offered, and would go on without end.
    if (calls.length === 0 || round === mostRounds) return
    // Many models say what they look for, and go on without a blank.
    if (text.trim()) yield { type: 'text', text: '\n\n' }
    toolMessages.push({
      role: 'assistant',
      content: text,
      ...(thoughts && { reasoning_content: thoughts }),
      tool_calls: calls.map(({ id, name, arguments: input, extra_content }) => ({
        id,
        type: 'function',
        extra_content,
        // Providers refuse a question with arguments that they can't read.
        function: { name, arguments: inputOf(input) ? input : '{}' },
      })),
    })
    for (const call of calls) {
      const { name } = call
      // Some servers give their calls no ids, or begin anew in each round.
      const id = `${round}-${call.id}`
      const input = inputOf(call.arguments)
      yield { type: 'call', id, name, input: input ?? {} }
      const tool = tools.find((other) => other.name === name)
      const output = input ? await runTool(tool, input, question.signal) : unreadable
      yield { type: 'result', id, output }
      toolMessages.push({ role: 'tool', tool_call_id: call.id, content: JSON.stringify(output) })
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

/** Models leave out the arguments if there are none. */
const inputOf = (text: string) => readInput(text || '{}')

/** Run without its arguments, a search would find nothing, and the model would say that there are no notes. */
const unreadable = { error: 'The arguments of this call are no valid JSON object. Call the tool again.' }
