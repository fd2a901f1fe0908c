import type { EditorText } from '../../document.ts'
import { isText } from '../nodeKinds.ts'

const marksOf = ({ text, ...marks }: EditorText) => Object.entries(marks)

export function haveSameMarks(one: EditorText, other: EditorText): boolean {
  const marks = marksOf(one)
  return marks.length === marksOf(other).length && marks.every(([mark, value]) => other[mark] === value)
}

/** Joins neighbouring texts of one look. Left apart, they are written as if something stood between them. */
export function mergeTexts<Node extends object>(nodes: Node[]): Node[] {
  const merged: Node[] = []
  for (const node of nodes) {
    const last = merged.at(-1)
    if (last && isText(last) && isText(node) && !node.html && haveSameMarks(last, node)) {
      merged[merged.length - 1] = { ...last, text: last.text + node.text }
    } else merged.push(node)
  }
  return merged
}
