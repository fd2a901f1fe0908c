import type { EditorBlock, EditorInline, EditorMarks, EditorText } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'
import { type HtmlTag, parseHtmlTag } from '../htmlTag.ts'
import { elementMarks, marksOfStyle } from '../marks.ts'

type InlineOrBlock = EditorInline | EditorBlock

/**
 * Turns tags such as `<u>` into marks. They may overlap with Markdown's delimiters, as in `<u>a *b</u> c*`. A tag
 * without a counterpart stays text.
 */
export function convertTagsToMarks(nodes: InlineOrBlock[]): InlineOrBlock[] {
  const marked: InlineOrBlock[] = []
  const open: { name: string; at: number; marks?: EditorMarks }[] = []
  for (const node of nodes) {
    const tag = isText(node) && node.html ? parseHtmlTag(node.text) : undefined
    if (tag?.kind === 'end') {
      const at = open.findLastIndex(({ name }) => name === tag.name)
      const [start] = at < 0 ? [] : open.splice(at, 1)
      const marks = start?.marks
      if (start && marks) {
        const [, ...inside] = marked.splice(start.at)
        marked.push(...inside.map((inner) => withMarks(inner, marks)))
        for (const later of open.slice(at)) later.at--
        continue
      }
    } else if (tag?.kind === 'start') {
      open.push({ name: tag.name, at: marked.length, marks: marksOfTag(tag) })
    }
    marked.push(node)
  }
  return marked
}

/** Adds marks to a text, or to the text in an inline element. Its own marks take precedence. */
function withMarks(node: InlineOrBlock, marks: EditorMarks): InlineOrBlock {
  const mark = (leaf: EditorText): EditorText => ({ ...marks, ...leaf })
  if (isText(node)) return node.html ? node : mark(node)
  if (!isInline(node)) return node
  return { ...node, children: node.children.map((child) => (isText(child) ? mark(child) : child)) }
}

/** A tag with further attributes or styles has no marks and stays HTML, or these would be lost. */
function marksOfTag({ name, attributes }: HtmlTag): EditorMarks | undefined {
  const { style, ...others } = attributes
  if (Object.keys(others).length > 0) return undefined
  if (name === 'span') return marksOfStyle(style)
  const mark = Object.entries(elementMarks).find(([element]) => element === name)?.[1]
  return mark && style === undefined ? { [mark]: true } : undefined
}
