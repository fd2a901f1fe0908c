import type { EditorBlock, EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { elementMarks, marksOfStyle } from '../marks.ts'
import { isInline, isText } from '../nodeKinds.ts'
import { readTag, type Tag } from '../tags.ts'

type InlineOrBlock = EditorInline | EditorBlock

function marksOf({ name, attributes }: Tag): EditorMarks | undefined {
  if (name === 'span') return marksOfStyle(attributes.style)
  const mark = Object.entries(elementMarks).find(([element]) => element === name)?.[1]
  return mark && { [mark]: true }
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
  const open: { name: string; at: number; marks: EditorMarks }[] = []
  for (const node of nodes) {
    const tag = isText(node) && node.html ? readTag(node.text) : undefined
    const marks = tag && marksOf(tag)
    if (tag?.part === 'end') {
      const at = open.findLastIndex(({ name }) => name === tag.name)
      const start = open[at]
      if (start) {
        const [, ...inside] = marked.splice(start.at)
        marked.push(...inside.map((inner) => withMarks(inner, start.marks)))
        open.splice(at, 1)
        for (const later of open.slice(at)) later.at--
        continue
      }
    } else if (tag?.part === 'start' && marks) open.push({ name: tag.name, at: marked.length, marks })
    marked.push(node)
  }
  return marked
}
