type ContentPart = { type: 'text'; text: string } | { type: 'image_url'; image_url: { url: string } }

interface ModelToolCall {
  id: string
  type: 'function'
  function: { name: string; arguments: string }
  extra_content?: unknown
}

/** A message in the terms of the usual chat interface. */
export type ModelMessage =
  | { role: 'system' | 'user'; content: string | ContentPart[] }
  | { role: 'assistant'; content: string; reasoning_content?: string; tool_calls?: ModelToolCall[] }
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

export const unreadPicture = '[A picture is missing here: it could not be read.]'

/**
 * Leaves out the pictures of earlier questions without an answer, which the model may have refused. Returns undefined if there
 * are none.
 */
export function withoutRefusedPictures(messages: readonly ModelMessage[]): ModelMessage[] | undefined {
  const isRefused = ({ role, content }: ModelMessage, index: number) =>
    role === 'user' && typeof content !== 'string' && messages[index + 1]?.role === 'user'
  if (!messages.some(isRefused)) return undefined
  return messages.map((message, index) =>
    isRefused(message, index) ? { role: 'user', content: wordsOf(message.content) } : message,
  )
}

const wordsOf = (content: Content) =>
  partsOf(content)
    .map((part) => (part.type === 'text' ? part.text : unreadPicture))
    .join('\n\n')

type Content = string | ContentPart[]

function joined(first: Content, second: Content): Content {
  if (typeof first === 'string' && typeof second === 'string') return `${first}\n\n${second}`
  return [...partsOf(first), ...partsOf(second)]
}

const partsOf = (content: Content): ContentPart[] =>
  typeof content === 'string' ? [{ type: 'text', text: content }] : content
