import type { EditorInline, EditorMarks, Link } from '../../document/document.ts'
import { isText } from '../../document/nodeKinds.ts'
import { gap, parseTree } from '../markdownTree.ts'
import { marksOfElement, sharedMarks } from '../marks.ts'

/** Whether a link can be stored as its URL alone, since it is parsed as the same link next to its siblings. */
export function isBareUrl(link: Link, siblings: EditorInline[], index: number): boolean {
  const { url, title, children } = link
  const leaves = children.filter(isText)
  if (title || leaves.length < children.length || leaves.some(({ code }) => code)) return false
  const text = leaves.map((leaf) => leaf.text).join('')
  if (![text, `mailto:${text}`, `http://${text}`].includes(url)) return false

  const marks = marksOfElement(link)
  const after = siblings.slice(index + 1)
  const isBeforeDelimiter = isMarkEdge(marks, after) || startsMark(marks, after[0])
  if (continuesUrl.test(isBeforeDelimiter ? delimiter : adjacentText(after, 'after'))) return false
  const before = siblings.slice(0, index).toReversed()
  const preventsUrl = /^https?:/i.test(text) ? /[\da-z\uFFFC]$/i : /[^\s(]$/
  if (preventsUrl.test(isMarkEdge(marks, before) ? delimiter : adjacentText(before, 'before'))) return false
  return isParsedAsLink(text, url)
}

const continuesUrl = /^[.,:!?]*[^\s.,:!?]/

/** Stands for the delimiter of any mark. */
const delimiter = '_'
/** Stands for an element next to a text. */
const element = '\uFFFC'

/** Whether a mark of the link starts or ends between it and its neighbours, the nearest of which comes first. */
function isMarkEdge(marks: EditorMarks, neighbours: EditorInline[]): boolean {
  const count = Object.keys(marks).length
  for (const node of neighbours) {
    const shared = sharedMarks([marks, isText(node) ? node : marksOfElement(node)])
    if (Object.keys(shared).length < count || (isText(node) && node.html)) return true
    if (!isText(node) || !/^[\s\u200B.,:!?]*$/.test(node.text)) return false
  }
  return count > 0
}

const delimited = ['bold', 'italic', 'strikethrough', 'code'] as const

/** Whether the text behind the link starts with a delimiter, as in "https://x.y**.**". */
const startsMark = (marks: EditorMarks, next?: EditorInline): boolean =>
  !!next && isText(next) && /^\S/.test(next.text) && delimited.some((mark) => next[mark] && !marks[mark])

/** Returns the text next to the link, at least up to the first whitespace or element. */
function adjacentText([nearest, next]: EditorInline[], side: 'before' | 'after'): string {
  if (!nearest) return ''
  const text = shownText(nearest)
  if (!isText(nearest) || !next || /\s/.test(text)) return text
  const further = shownText(next)
  return side === 'after' ? (text || gap) + further : further + (text || gap)
}

/** The whitespace at the edges of code stands behind its delimiter, which would become part of the URL. */
const shownText = (node: EditorInline) => {
  if (!isText(node)) return element
  return node.code ? node.text.trim() : node.text
}

function isParsedAsLink(text: string, url: string): boolean {
  const [paragraph, other] = parseTree(text).children
  const link = paragraph?.type === 'paragraph' ? paragraph.children[0] : undefined
  if (other || link?.type !== 'link' || link.url !== url) return false
  const [content] = link.children
  return content?.type === 'text' && content.value === text
}
