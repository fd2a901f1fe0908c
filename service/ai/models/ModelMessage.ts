type ContentPart = { type: 'text'; text: string } | { type: 'image_url'; image_url: { url: string } }

interface ModelToolCall {
  id: string
  type: 'function'
  function: { name: string; arguments: string }
}

/** A message in the terms of the usual chat interface. */
export type ModelMessage =
  | { role: 'system' | 'user'; content: string | ContentPart[] }
  | { role: 'assistant'; content: string; tool_calls?: ModelToolCall[] }
  | { role: 'tool'; tool_call_id: string; content: string }

export interface ModelTool {
  type: 'function'
  function: { name: string; description: string; parameters: object }
}

/**
 * Many servers take one system message, first, then questions and answers in turn. Of two answers to one question the
 * later one counts: the user has asked again.
 */
export function inTurn(messages: readonly ModelMessage[]): ModelMessage[] {
  const system = messages.filter(({ role }) => role === 'system').map(({ content }) => content)
  const turns: ModelMessage[] = []
  for (const message of messages) {
    const last = turns.at(-1)
    if (message.role === 'user' && last?.role === 'user') {
      turns[turns.length - 1] = { role: 'user', content: joined(last.content, message.content) }
    } else if (message.role === 'assistant' && last?.role === 'assistant') {
      turns[turns.length - 1] = message
    } else if (message.role === 'user' || (message.role === 'assistant' && last)) {
      turns.push(message)
    }
  }
  return system.length > 0 ? [{ role: 'system', content: system.join('\n\n') }, ...turns] : turns
}

type Content = string | ContentPart[]

function joined(first: Content, second: Content): Content {
  if (typeof first === 'string' && typeof second === 'string') return `${first}\n\n${second}`
  return [...partsOf(first), ...partsOf(second)]
}

const partsOf = (content: Content): ContentPart[] =>
  typeof content === 'string' ? [{ type: 'text', text: content }] : content
