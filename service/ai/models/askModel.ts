import { inTurn, type ModelMessage, type ModelTool, withoutRefusedPictures } from './ModelMessage.ts'
import { callModelServer, ModelRefusal, type ModelServer, mostBytesOfWork } from './ModelServer.ts'

interface ModelQuestion {
  messages: ModelMessage[]
  /** Calls of tools and their results, after the conversation. */
  toolMessages?: ModelMessage[]
  tools?: ModelTool[]
  /** What a model is told about them if it gets them. */
  toolRules?: readonly string[]
  /** Set once a model has used its tools often enough. */
  mustAnswer?: boolean
  isThinking?: boolean
  /** The longest answer. */
  maxTokens?: number
  signal?: AbortSignal
}

/** Members that not every server knows, in the order in which they are given up. */
const optional = ['stream_options', 'reasoning_effort', 'max_tokens', 'tools'] as const

type Optional = (typeof optional)[number]

interface Attempt {
  messages: ModelMessage[]
  without: readonly Optional[]
  /** Members for this attempt only. */
  extra?: object
  /** Whether it lacks the older half of the conversation. */
  isShortened?: boolean
}

/**
 * The shortest conversation that a model took only without a member, by server, model and member. Shorter ones have it: that one
 * may have been too long for it.
 */
const shortestWithout = new Map<string, { length: number; until: number }>()

/** Milliseconds until a member is tried again: people switch on tools in their servers. */
const memory = 60 * 60 * 1000

/** Begins an answer. A server that refuses is asked again in other ways. Rejects with its first refusal if none helps. */
export async function askModel(server: ModelServer, question: ModelQuestion): Promise<Response> {
  const nameOf = (member: Optional) => `${server.baseURL} ${server.modelKey} ${member}`
  const { length } = JSON.stringify([...question.messages, ...(question.toolMessages ?? [])])
  const refused = optional.filter((member) => {
    const shortest = shortestWithout.get(nameOf(member))
    return shortest && length >= shortest.length && Date.now() < shortest.until
  })
  let refusal: ModelRefusal | undefined
  for (const attempt of attemptsAt(question, refused)) {
    try {
      const response = await send(server, question, attempt)
      const learnt = attempt.isShortened ? [] : attempt.without.filter((member) => !refused.includes(member))
      for (const member of learnt) shortestWithout.set(nameOf(member), { length, until: Date.now() + memory })
      return response
    } catch (error) {
      if (!(error instanceof ModelRefusal) || !isAboutRequest(error)) throw refusal ?? error
      refusal ??= error
    }
  }
  throw refusal
}

/** The ways to ask a question, the best first. */
function* attemptsAt(question: ModelQuestion, refused: readonly Optional[]): Generator<Attempt> {
  const { tools, mustAnswer } = question
  for (const attempt of variantsOf(question, refused)) {
    yield attempt
    // Some providers refuse what tools have found without the tools, and others refuse `tool_choice`.
    if (mustAnswer) yield { ...attempt, extra: { tools, tool_choice: 'none' } }
  }
}

function* variantsOf(question: ModelQuestion, refused: readonly Optional[]): Generator<Attempt> {
  let attempt: Attempt = { messages: inTurn(question.messages), without: refused }
  yield attempt

  // The server may have refused the pictures before.
  const readable = withoutRefusedPictures(question.messages)
  if (readable) {
    attempt = { ...attempt, messages: inTurn(readable) }
    yield attempt
  }
  const offered = membersOf(question)
  for (const member of optional) {
    if (offered[member] === undefined || refused.includes(member)) continue
    attempt = { ...attempt, without: [...attempt.without, member] }
    yield attempt
  }
  for (;;) {
    const messages = newerHalf(attempt.messages)
    if (messages.length === attempt.messages.length) return
    attempt = { ...attempt, messages, isShortened: true }
    yield attempt
  }
}

const membersOf = ({ tools = [], mustAnswer, isThinking, maxTokens }: ModelQuestion) => ({
  stream_options: { include_usage: true },
  reasoning_effort: isThinking ? 'medium' : undefined,
  max_tokens: maxTokens,
  tools: tools.length > 0 && !mustAnswer ? tools : undefined,
})

function send(server: ModelServer, question: ModelQuestion, { messages, without, extra }: Attempt) {
  const { toolMessages = [], toolRules = [], signal } = question
  const knowsTools = toolMessages.length > 0 || !without.includes('tools')
  const rules = toolRules.map((content) => ({ role: 'system' as const, content }))
  const told = knowsTools ? inTurn([...messages, ...rules]) : messages
  const members = {
    ...membersOf(question),
    ...Object.fromEntries(without.map((member) => [member, undefined])),
  }
  const body = {
    model: server.modelKey,
    stream: true,
    messages: [...told, ...toolMessages],
    ...members,
    ...extra,
  }
  const init = {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body, wellFormed),
    signal,
  }
  return callModelServer(server, '/chat/completions', init, mostBytesOfWork)
}

/** Some servers refuse half an emoji, with which a long note may end where it was cut. */
const wellFormed = (_: string, value: unknown) => (typeof value === 'string' ? value.toWellFormed() : value)

/** Not about the key, the account or the server's health: another request may pass. */
const isAboutRequest = ({ status }: ModelRefusal) => [400, 413, 422].includes(status)

/** Keeps the system message and the last question, and begins with a question. */
function newerHalf(messages: ModelMessage[]): ModelMessage[] {
  const system = messages.filter(({ role }) => role === 'system')
  const turns = messages.slice(system.length)
  const from = turns.findIndex(({ role }, index) => role === 'user' && index >= turns.length / 2)
  return [...system, ...turns.slice(from < 0 ? -1 : from)]
}
