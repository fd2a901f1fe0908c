import type { EditorMarks } from '../../document.ts'
import { readTag } from '../tags.ts'
import { sharedMarks } from './sharedMarks.ts'
import type { MarkedNode } from './wrapInMarks.ts'

/**
 * Keeps marks from beginning or ending between the tags of an element, where each would tear the other apart. They
 * stay outside of a tag that has no partner here.
 */
export function withWholeElements(nodes: MarkedNode[]): MarkedNode[] {
  const whole = [...nodes]
  const open: { name: string; at: number }[] = []
  const setMarks = (at: number, marks: EditorMarks) => {
    const marked = nodes[at]
    if (marked) whole[at] = { ...marked, marks }
  }
  for (const [index, { node }] of nodes.entries()) {
    const tag = node.type === 'html' ? readTag(node.value) : undefined
    if (tag?.part === 'start') {
      setMarks(index, {})
      open.push({ name: tag.name, at: index })
    } else if (tag?.part === 'end') {
      const start = open.findLastIndex(({ name }) => name === tag.name)
      const from = open[start]?.at
      if (from === undefined) continue
      const marks = sharedMarks(nodes.slice(from, index + 1).map((inner) => inner.marks))
      setMarks(from, marks)
      setMarks(index, marks)
      open.length = start
    }
  }
  return whole
}
