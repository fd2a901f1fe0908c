import type { Descendant } from 'platejs'
import { readNote } from '../openNote.ts'
import { writeMarkdown } from '../write/writeMarkdown.ts'
import { randomNote } from './randomNote.ts'

/** All that a document says: its text in one piece, then what its elements know besides. */
function textOf(nodes: Descendant[]): string {
  const known: unknown[] = []
  const read = (node: Descendant): string => {
    if (typeof node.text === 'string') return node.text
    if (node.type === 'mention') return `#${node.value}`
    const { children, ...properties } = node
    known.push(properties)
    return Array.isArray(children) ? children.map(read).join('') : ''
  }
  return nodes.map(read).join('') + JSON.stringify(known)
}

/** What goes wrong when a random note is saved and opened again, if anything does. */
export function findLoss(seed: number): string | undefined {
  const { markdown, words } = randomNote(seed)
  const saved = writeMarkdown(readNote(markdown))
  const document = readNote(saved)
  const text = textOf(document)
  const lost = words.filter((word) => !text.includes(word))
  if (lost.length > 0) return `note ${seed} lost ${lost.join(', ')}`
  return writeMarkdown(document) === saved ? undefined : `note ${seed} changes with the second save`
}
