import { isObject } from '../../../src/contracts/isObject.ts'

export interface ToolCall {
  id: string
  name: string
  /** As JSON. */
  arguments: string
  /** The signature of some providers, which refuse the call without it when its result is sent. */
  extra_content?: unknown
}

/** What servers send of a call at a time. */
export interface CallPiece {
  index?: number
  id?: string
  function?: { name?: unknown; arguments?: unknown }
  extra_content?: unknown
}

/** A text, or a list of its parts. Servers send other things too, whose length says nothing. */
export function textIn(value: unknown): string {
  if (Array.isArray(value)) return value.map((part) => textIn(part?.text)).join('')
  return typeof value === 'string' ? value : ''
}

/**
 * Puts the pieces of tool calls together. Each should have the number of its call, but some servers number all calls 0, and
 * others repeat the name with each piece.
 */
export function collectCalls() {
  const all: ToolCall[] = []
  // By the server's own numbers, which can be of any size.
  const current = new Map<number, ToolCall>()

  /** Calls whose server doesn't repeat the name: the next one begins another call. */
  const namedOnce = new Set<ToolCall>()

  /** Returns the length of what it adds. */
  function add({ index: number, id, function: call, extra_content }: CallPiece): number {
    const [name, input] = [textIn(call?.name), textIn(call?.arguments)]
    // Without a number, a name begins the next call.
    const index = number ?? (name ? all.length : all.length - 1)
    let open = current.get(index)
    if (!open || (name && isOver(open, name, id))) {
      open = { id: id || `call-${all.length}`, name: '', arguments: '' }
      all.push(open)
      current.set(index, open)
      // A call in one piece.
      if (readInput(input)) namedOnce.add(open)
    } else if (!name) namedOnce.add(open)
    if (name !== open.name) open.name += name
    open.arguments += input
    if (extra_content) open.extra_content = extra_content
    return name.length + input.length
  }

  /** Whether a name belongs to the next call. */
  const isOver = (open: ToolCall, name: string, id: string | undefined) =>
    id ? id !== open.id : namedOnce.has(open) || (open.arguments !== '' && name !== open.name)
  return { all, add }
}

/** The arguments of a call. Undefined unless they are a JSON object. */
export function readInput(text: string): Record<string, unknown> | undefined {
  try {
    const input = JSON.parse(text)
    return isObject(input) ? input : undefined
  } catch {
    return undefined
  }
}
