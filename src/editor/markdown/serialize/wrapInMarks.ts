import type { Emphasis, PhrasingContent, Text } from 'mdast'
import { hashtagPath } from '../../../contracts/tags/hashtags/hashtags.ts'
import type { EditorMarks } from '../../document/document.ts'
import { serializeHtmlTag } from '../htmlTag.ts'
import { emptyComment, gap, html } from '../markdownTree.ts'
import { elementMarks, styleMarks } from '../marks.ts'

export interface MarkedNode {
  marks: EditorMarks
  node: PhrasingContent
}

/** Wraps nodes in their marks, except those that an `outer` element has already. Adjacent nodes share a mark. */
export function wrapInMarks(nodes: MarkedNode[], outer: string[]): PhrasingContent[] {
  const endOfMark = (mark: keyof EditorMarks, from: number) => {
    const value = nodes[from]?.marks[mark]
    if (!value || outer.includes(mark)) return from
    let end = nodes.findIndex(({ marks }, index) => index > from && marks[mark] !== value)
    if (end < 0) end = nodes.length
    while (end > from && isBlank(nodes[end - 1]?.node)) end--
    return end
  }
  const wrapped: PhrasingContent[] = []
  let from = 0
  for (let node = nodes[from]; node; node = nodes[from]) {
    let longest: { to: number; mark: keyof EditorMarks; wrap: Wrap } | undefined
    for (const [mark, wrap] of isBlank(node.node) ? [] : wraps) {
      const to = endOfMark(mark, from)
      if (to > (longest?.to ?? from)) longest = { to, mark, wrap }
    }
    if (!longest) {
      wrapped.push(node.node)
      from++
      continue
    }
    const { to, mark, wrap } = longest
    const value = node.marks[mark]
    const inner = wrapInMarks(nodes.slice(from, to), [...outer, mark])
    wrapped.push(...wrapTrimmed(inner, (children) => wrap(children, value)))
    from = to
  }
  return separateFromWords(joinNeighbours(wrapped))
}

type Wrap = (children: PhrasingContent[], value: unknown) => PhrasingContent[]

const inTags = (start: string, children: PhrasingContent[], end: string) => [
  html(start),
  ...children,
  html(end),
]

/** How each mark is stored. Of marks that cover the same text, the first one here is outermost. */
const wraps: [keyof EditorMarks, Wrap][] = [
  ['italic', (children) => [{ type: 'emphasis', children }]],
  ['bold', (children) => [{ type: 'strong', children }]],
  ['strikethrough', (children) => [{ type: 'delete', children }]],
  ...Object.entries(elementMarks).map(([name, mark]): [keyof EditorMarks, Wrap] => [
    mark,
    (children) => inTags(`<${name}>`, children, `</${name}>`),
  ]),
  ...Object.entries(styleMarks).map(([property, mark]): [keyof EditorMarks, Wrap] => [
    mark,
    (children, value) =>
      inTags(serializeHtmlTag('span', { style: `${property}: ${value};` }), children, '</span>'),
  ]),
]

const isTextNode = (node?: PhrasingContent): node is Text => node?.type === 'text'

const isBlank = (node?: PhrasingContent) =>
  node?.type === 'break' ||
  (node?.type === 'html' && node.value === '<br />') ||
  (isTextNode(node) && /^[\s\u200B]*$/.test(node.value))

/** Leaves whitespace at the edges outside, since Markdown ignores delimiters that have it on their inner side. */
function wrapTrimmed(nodes: PhrasingContent[], wrap: (children: PhrasingContent[]) => PhrasingContent[]) {
  const from = nodes.findIndex((node) => !isBlank(node))
  if (from < 0) return nodes
  const to = nodes.findLastIndex((node) => !isBlank(node)) + 1
  const children = nodes.slice(from, to)
  const before = nodes.slice(0, from)
  const after = nodes.slice(to)

  const first = children[0]
  if (isTextNode(first)) {
    const value = first.value.trimStart()
    before.push({ type: 'text', value: first.value.slice(0, first.value.length - value.length) })
    children[0] = { ...first, value }
  }
  const last = children.at(-1)
  if (isTextNode(last)) {
    const value = last.value.trimEnd()
    after.unshift({ type: 'text', value: last.value.slice(value.length) })
    children[children.length - 1] = { ...last, value }
  }
  return [...before, ...wrap(children), ...after]
}

/** Merges adjacent texts, and separates nodes that would otherwise be parsed as one, or as something else. */
function joinNeighbours(nodes: PhrasingContent[]): PhrasingContent[] {
  const joined: PhrasingContent[] = []
  for (const node of nodes) {
    const last = joined.at(-1)
    if (isTextNode(node) && !node.value) continue
    if (last?.type === 'break' && startsHtmlBlock(node)) {
      joined[joined.length - 1] = html('<br />')
    }
    const before = joined.at(-2)
    if (last?.type === 'footnoteReference' && isTextNode(node) && node.value.startsWith(':')) {
      // At the start of a line, "[^1]:" would define the footnote.
      if (!before || before.type === 'break') joined.splice(-1, 0, { type: 'text', value: gap })
    }
    if (isTextNode(last) && isTextNode(node)) {
      joined[joined.length - 1] = { ...node, value: last.value + hashtagSeparator(last, node) + node.value }
    } else if (last?.type === 'inlineMath' && node.type === 'inlineMath') {
      joined.push({ type: 'text', value: gap }, node)
    } else if (last?.type === 'inlineCode' && node.type === 'inlineCode') {
      joined[joined.length - 1] = { type: 'inlineCode', value: last.value + node.value }
    } else joined.push(node)
  }
  return joined
}

const inlineTag = /^<\/?(?:u|mark|kbd|su[bp]|span|date|b|i|em|strong|small|a|code|s|del|ins)\b/i

/** Whether a node at the start of a line would be parsed as an HTML block. */
export const startsHtmlBlock = (node: PhrasingContent) => node.type === 'html' && !inlineTag.test(node.value)

const endsWithSpace = /[\s\u200B-\u200D\u2060\uFEFF]$/
const hashtag = new RegExp(`#${hashtagPath}`)

/** A hashtag must follow whitespace, and the text after it must not continue its path. */
function hashtagSeparator(before: Text, after: Text): string {
  if (after.data?.isHashtag && !endsWithSpace.test(before.value)) return gap
  const last = before.data?.isHashtag ? before.value.slice(before.value.lastIndexOf('#')) : ''
  return last && (hashtag.exec(last + after.value)?.[0].length ?? 0) > last.length ? gap : ''
}

/**
 * Between a letter and punctuation such as "「", which is common in Chinese, delimiters are parsed as text. An empty
 * comment prevents that. Escaping the letter as a character reference would too, but hide its word from searches.
 */
function separateFromWords(nodes: PhrasingContent[]): PhrasingContent[] {
  return nodes.flatMap((node, index): PhrasingContent[] => {
    if (node.type !== 'emphasis' && node.type !== 'strong' && node.type !== 'delete') return [node]
    const isAfterWord = isWord(edgeOf(nodes[index - 1], -1))
    const isBeforeWord = isWord(edgeOf(nodes[index + 1], 0))
    const start = isAfterWord && !isWord(edgeOf(node.children[0], 0)) ? [html(emptyComment)] : []
    const end = isBeforeWord && !isWord(edgeOf(node.children.at(-1), -1)) ? [html(emptyComment)] : []
    // A "@" that must not become a link is stored behind a marker, which the editor's parser takes for a letter.
    const isBeforeMarker = edgeOf(nodes[index + 1], 0) === '@'
    const isInWord =
      (isAfterWord && start.length === 0) || (isBeforeWord && end.length === 0) || isBeforeMarker
    const marked: PhrasingContent =
      node.type === 'emphasis' ? ({ ...node, data: { isInWord } } satisfies Emphasis) : node
    return [...start, marked, ...end]
  })
}

const isWord = (char?: string) => !!char && /[^\s\p{P}\p{S}]/u.test(char)

/** Returns the first or last character of a text, and "*" for other nodes. */
function edgeOf(node: PhrasingContent | undefined, side: 0 | -1): string | undefined {
  return node?.type === 'text' ? node.value.at(side) : node && '*'
}
