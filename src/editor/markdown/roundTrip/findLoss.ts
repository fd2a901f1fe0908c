import type { Descendant } from 'platejs'
import { parseNote } from '../parseNote.ts'
import { serializeMarkdown } from '../serialize/serializeMarkdown.ts'
import { randomNote } from './randomNote.ts'

/** Returns the text of a document in one piece, then the properties of its elements. */
function textOf(nodes: Descendant[]): string {
  const allProperties: unknown[] = []
  const read = (node: Descendant): string => {
    if (typeof node.text === 'string') return node.text
    if (node.type === 'mention') return `#${node.value}`
    const { children, ...properties } = node
    allProperties.push(properties)
    return Array.isArray(children) ? children.map(read).join('') : ''
  }
  return nodes.map(read).join('') + JSON.stringify(allProperties)
}

/** Returns what goes wrong when a random note is saved and opened again, or undefined. */
export function findLoss(seed: number): string | undefined {
  const { markdown, words } = randomNote(seed)
  const saved = serializeMarkdown(parseNote(markdown))
  const document = parseNote(saved)
  const text = textOf(document)
  const lost = words.filter((word) => !text.includes(word))
  if (lost.length > 0) return `note ${seed} lost ${lost.join(', ')}`
  return serializeMarkdown(document) === saved ? undefined : `note ${seed} changes with the second save`
}
