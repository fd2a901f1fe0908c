import type { EditorInline, EditorMarks, EditorText } from '../document/document.ts'
import { isText } from '../document/nodeKinds.ts'

/** Marks that are stored as HTML elements, by the name of the element. */
export const elementMarks = {
  mark: 'highlight',
  kbd: 'kbd',
  sub: 'subscript',
  sup: 'superscript',
  u: 'underline',
} as const

/** Marks that are stored in a `style` attribute, by their CSS property. */
export const styleMarks = {
  'background-color': 'backgroundColor',
  color: 'color',
  'font-family': 'fontFamily',
  'font-size': 'fontSize',
  'font-weight': 'fontWeight',
} as const

/** Undefined if there are other styles, which would be lost. */
export function marksOfStyle(style = ''): EditorMarks | undefined {
  const marks: EditorMarks = {}
  for (const declaration of style.split(';')) {
    if (!declaration.trim()) continue
    const [, name, value] = /^\s*([\w-]+)\s*:\s*(.*?)\s*$/s.exec(declaration) ?? []
    const mark = Object.entries(styleMarks).find(([property]) => property === name)?.[1]
    if (!mark || !value) return undefined
    marks[mark] = value
  }
  return marks
}

/** All marks that are stored. Others, such as those of comments, belong to the open editor. */
export const marks: (keyof EditorMarks)[] = [
  'bold',
  'italic',
  'strikethrough',
  'code',
  'html',
  ...Object.values(elementMarks),
  ...Object.values(styleMarks),
]

/** Returns the marks that all of the given ones have in common. */
export function sharedMarks([first, ...others]: EditorMarks[]): EditorMarks {
  const shared = Object.entries(first ?? {}).filter(([mark, value]) =>
    others.every((marks) => Object.entries(marks).some(([other, its]) => other === mark && its === value)),
  )
  return Object.fromEntries(shared)
}

/** Returns the marks that all the text of an inline element has. */
export function marksOfElement(node: Exclude<EditorInline, EditorText>): EditorMarks {
  const leaves = node.children.filter(isText).map(({ text: _, html: __, ...marks }): EditorMarks => marks)
  return sharedMarks(leaves)
}

/** Merges adjacent texts with the same marks. Otherwise they would be serialized with a separator. */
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

function haveSameMarks({ text: _, ...marks }: EditorText, { text: __, ...others }: EditorText): boolean {
  const entries = Object.entries(marks)
  return (
    entries.length === Object.keys(others).length && entries.every(([mark, value]) => others[mark] === value)
  )
}
