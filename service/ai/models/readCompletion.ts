import {
  CutOff,
  type EarlyEnd,
  isEarlyEnd,
  isFromProvider,
  ModelRefusal,
  type ModelServer,
} from './ModelServer.ts'
import { type Said, splitThoughts } from './splitThoughts.ts'
import { type CallPiece, collectCalls, type ToolCall, textIn } from './toolCalls.ts'

interface Thought extends Said {
  /** Providers that send their thoughts this way may refuse the results of tools without them. */
  isExpectedBack?: boolean
}

type ModelEvent = Thought | ({ type: 'tool' } & ToolCall)

interface Delta {
  content?: unknown
  /** In place of the content, if the model doesn't want to answer. */
  refusal?: unknown
  reasoning_content?: unknown
  reasoning?: unknown
  tool_calls?: CallPiece[] | null
}

interface Chunk {
  choices?: { delta?: Delta; message?: Delta; finish_reason?: unknown }[]
  error?: { message?: string } | string
  usage?: { total_tokens?: number } | null
}

/** Characters of one answer, thoughts and the input of tools too. Longer ones would hold up everybody. */
const longestAnswer = 2_000_000

const brokenConnection = 'The connection to the model broke. Please try again.'

/** How many tools a model may call at once. */
const mostCalls = 100

/**
 * What a model server answers, whether it streams or not. Tool calls come last, when they are complete. Throws `CutOff`
 * after the last words of an answer that is not whole. The call counts for a feature, also when it was stopped: providers
 * charge for what was written until then.
 */
export async function* readCompletion(
  server: ModelServer,
  response: Response,
  feature = 'chat',
): AsyncGenerator<ModelEvent> {
  const use = { tokens: 0, length: 0 }
  try {
    yield* readAnswer(response, use)
  } finally {
    // Not every server counts. Four letters are about a token.
    await server.countUse(feature, use.tokens || Math.ceil(use.length / 4))
  }
}

async function* readAnswer(
  response: Response,
  use: { tokens: number; length: number },
): AsyncGenerator<ModelEvent> {
  const split = splitThoughts()
  const calls = collectCalls()
  let earlyEnd: EarlyEnd | undefined
  for await (const chunk of chunksOf(response)) {
    if (chunk.error) {
      const message = typeof chunk.error === 'string' ? chunk.error : chunk.error.message
      throw new ModelRefusal(502, message || 'The model server failed.')
    }
    use.tokens = chunk.usage?.total_tokens ?? use.tokens
    const { delta, message, finish_reason } = chunk.choices?.[0] ?? {}
    if (isEarlyEnd(finish_reason)) earlyEnd = finish_reason
    const { content, refusal, reasoning_content, reasoning, tool_calls } = delta ?? message ?? {}
    const isExpectedBack = textIn(reasoning_content) !== ''
    const thought = textIn(reasoning_content) || textIn(reasoning)
    const text = textIn(content) || textIn(refusal)
    use.length += thought.length + text.length
    for (const piece of tool_calls ?? []) use.length += calls.add(piece)
    if (use.length > longestAnswer || calls.all.length > mostCalls) {
      throw new ModelRefusal(502, 'The answer of the model is too long.')
    }
    if (thought) yield { type: 'reasoning', text: thought, isExpectedBack }
    yield* split.add(text)
  }
  yield* split.end()
  if (earlyEnd) throw new CutOff(earlyEnd)
  for (const call of calls.all) if (call.name) yield { type: 'tool', ...call }
}

async function* chunksOf(response: Response): AsyncGenerator<Chunk> {
  try {
    yield* readChunks(response)
  } catch (error) {
    // The provider has failed, and not this service.
    throw isFromProvider(error) ? error : new ModelRefusal(502, brokenConnection)
  }
}

/** The events of a stream, or a whole answer, which is one object. Not every server says which of the two it sends. */
async function* readChunks(response: Response): AsyncGenerator<Chunk> {
  let whole = ''
  for await (const line of linesOf(response)) {
    if (line.startsWith('data:')) yield* chunkIn(line.slice('data:'.length))
    else whole += line
  }
  if (whole.startsWith('{')) yield JSON.parse(whole)
}

async function* linesOf(response: Response): AsyncGenerator<string> {
  let rest = ''
  for await (const text of response.body?.pipeThrough(new TextDecoderStream()) ?? []) {
    // Only new text is searched: a line can be as long as the whole answer.
    const [end = '', ...begun] = text.split('\n')
    const lines = [rest + end, ...begun]
    rest = lines.pop() ?? ''
    for (const line of lines) yield line.trim()
  }
  // Some servers leave out the last line end.
  yield rest.trim()
}

function* chunkIn(data: string): Generator<Chunk> {
  let chunk: unknown
  try {
    chunk = JSON.parse(data)
  } catch {
    // Such as "[DONE]".
    return
  }
  if (typeof chunk === 'object' && chunk !== null) yield chunk
}
