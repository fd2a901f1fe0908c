import { parseList } from '../../platform/deviceStorage.ts'

interface DraftNode {
  type?: string
  text?: string
  children?: DraftNode[]
}

/**
 * Repeats in a stored document what people have typed at the end of its Markdown. Returns undefined if they have changed other
 * words, which may belong to an open suggestion.
 */
export function typeAtEnd(document: string, before: string, after: string): string | undefined {
  let same = 0
  while (same < before.length && before[same] === after[same]) same++
  const removed = before.slice(same)
  const blocks = parseList<DraftNode>(document)
  const last = blocks.at(-1)
  if (!last) return undefined
  // Other blocks may contain no text of their own, as pictures and tables do.
  const line: DraftNode = last.type === 'p' ? last : { type: 'p' }
  const parts = line.children ?? []
  const end = parts.at(-1)
  const plain = end && Object.keys(end).join() === 'text' ? end : undefined
  const text = plain?.text ?? ''
  if (!text.endsWith(removed)) return undefined
  const typed = { text: text.slice(0, text.length - removed.length) + after.slice(same) }
  line.children = [...parts.filter((part) => part !== plain), typed]
  return JSON.stringify(line === last ? blocks : [...blocks, line])
}
