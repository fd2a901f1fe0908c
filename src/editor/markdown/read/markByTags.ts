import type { EditorBlock, EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { elementMarks, marksOfStyle } from '../marks.ts'
import { isInline, isText } from '../nodeKinds.ts'
import { readTag, type Tag } from '../tags.ts'

type InlineOrBlock = EditorInline | EditorBlock

/** The marks that a tag stands for. One that says more than they can hold stays as it is, or that would be lost. */
function marksOf({ name, attributes }: Tag): EditorMarks | undefined {
  const { style, ...others } = attributes
  if (Object.keys(others).length > 0) return undefined
  if (name === 'span') return marksOfStyle(style)
  const mark = Object.entries(elementMarks).find(([element]) => element === name)?.[1]
  return mark && style === undefined ? { [mark]: true } : undefined
}

/** Adds marks to a text or to that inside an element. A mark further in holds. */
function withMarks(node: InlineOrBlock, marks: EditorMarks): InlineOrBlock {
  const mark = (leaf: EditorText): EditorText => ({ ...marks, ...leaf })
  if (isText(node)) return node.html ? node : mark(node)
  if (!isInline(node)) return node
  return { ...node, children: node.children.map((child) => (isText(child) ? mark(child) : child)) }
}

/**
 * Turns the tags that mark a text into marks. They may begin inside of one that Markdown has a sign for and end
 * outside: `<u>a *b</u> c*` has both. A tag without its partner stays text.
 */
export function markByTags(nodes: InlineOrBlock[]): InlineOrBlock[] {
  const marked: InlineOrBlock[] = []
  const open: { name: string; at: number; marks?: EditorMarks }[] = []
  for (const node of nodes) {
    const tag = isText(node) && node.html ? readTag(node.text) : undefined
    if (tag?.part === 'end') {
      const at = open.findLastIndex(({ name }) => name === tag.name)
      const [start] = at < 0 ? [] : open.splice(at, 1)
      const marks = start?.marks
      if (start && marks) {
        const [, ...inside] = marked.splice(start.at)
        marked.push(...inside.map((inner) => withMarks(inner, marks)))
        for (const later of open.slice(at)) later.at--
        continue
      }
    } else if (tag?.part === 'start') {
      open.push({ name: tag.name, at: marked.length, marks: marksOf(tag) })
    }
    marked.push(node)
  }
  return marked
}
