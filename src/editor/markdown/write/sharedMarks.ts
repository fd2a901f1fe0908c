import type { EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { isText } from '../nodeKinds.ts'

/** The marks that all have. */
export function sharedMarks([first, ...others]: EditorMarks[]): EditorMarks {
  const shared = Object.entries(first ?? {}).filter(([mark, value]) =>
    others.every((marks) => Object.entries(marks).some(([other, its]) => other === mark && its === value)),
  )
  return Object.fromEntries(shared)
}

/** The marks of an element that stands in text. A link has those that all of its text has. */
export function marksOf(node: Exclude<EditorInline, EditorText>): EditorMarks {
  const leaves = node.children.filter(isText).map(({ text: _, html: __, ...marks }): EditorMarks => marks)
  return sharedMarks(leaves)
}
