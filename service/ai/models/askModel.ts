import { inTurn, type ModelMessage, type ModelTool, withoutRefusedPictures } from './ModelMessage.ts'
import { callModelServer, ModelRefusal, type ModelServer, mostBytesOfWork } from './ModelServer.ts'

interface ModelQuestion {
  messages: ModelMessage[]
  /** Calls of tools and their results, after the conversation. */
  toolMessages?: ModelMessage[]
  tools?: ModelTool[]
  /** What a model is told about them if it gets them. */
  toolRules?: readonly string[]
  isThinking?: boolean
  /** The longest answer. */
  maxTokens?: number
  signal?: AbortSignal
}

/** Members that not every server knows, in the order in which they are given up. */
type Optional = 'stream_options' | 'reasoning_effort' | 'max_tokens' | 'tools'

/**
 * The shortest conversation that a model took only without a member, by server, model and member. Shorter ones have it: that one
 * may have been too long for it.
 */
const shortestWithout = new Map<string, { length: number; until: number }>()

/** Milliseconds until a member is tried again: people switch on tools in their servers. */
const memory = 60 * 60 * 1000

/**
 * Begins an answer. A server that refuses is asked again without pictures that it may have refused before, then without what it
 * may not know, then without the older half of the conversation. Rejects with its first refusal if nothing helps.
 */
export async function askModel(server: ModelServer, question: ModelQuestion): Promise<Response> {
  const { toolMessages = [], tools = [], toolRules = [], isThinking, maxTokens, signal } = question
  const nameOf = (member: Optional) => `${server.baseURL} ${server.modelKey} ${member}`
  const offered: Record<Optional, unknown> = {
    stream_options: { include_usage: true },
    reasoning_effort: isThinking ? 'medium' : undefined,
    max_tokens: maxTokens,
    tools: tools.length > 0 ? tools : undefined,
  }
  const optional = Object.keys(offered) as Optional[]
  const { length } = JSON.stringify([...question.messages, ...toolMessages])
  let messages = inTurn(question.messages)
  let readable = withoutRefusedPictures(question.messages)
  const refused = optional.filter((member) => {
    const shortest = shortestWithout.get(nameOf(member))
    return shortest && length >= shortest.length && Date.now() < shortest.until
  })
  let without = refused
  let refusal: ModelRefusal | undefined
  for (;;) {
    const members = Object.entries(offered).filter(([member]) => !without.includes(member as Optional))
    const knowsTools = toolMessages.length > 0 || !without.includes('tools')
    const rules = toolRules.map((content) => ({ role: 'system' as const, content }))
    const told = knowsTools ? inTurn([...messages, ...rules]) : messages
    const body = { model: server.modelKey, stream: true, messages: [...told, ...toolMessages] }
    try {
      const init = {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ ...body, ...Object.fromEntries(members) }, wellFormed),
        signal,
      }
      const response = await callModelServer(server, '/chat/completions', init, mostBytesOfWork)
      if (messages.length === inTurn(question.messages).length) {
        const until = Date.now() + memory
        for (const member of without)
          if (!refused.includes(member)) shortestWithout.set(nameOf(member), { length, until })
      }
      return response
    } catch (error) {
      if (!(error instanceof ModelRefusal) || !isAboutRequest(error)) throw refusal ?? error
      refusal ??= error
      if (readable) {
        messages = inTurn(readable)
        readable = undefined
        continue
      }
      const next = optional.find((member) => offered[member] !== undefined && !without.includes(member))
      const shorter = newerHalf(messages)
      if (next) without = [...without, next]
      else if (shorter.length < messages.length) messages = shorter
      else throw refusal
    }
  }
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
