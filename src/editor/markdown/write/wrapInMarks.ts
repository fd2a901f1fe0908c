import type { PhrasingContent, Text } from 'mdast'
import { hashtagPath } from '../../../startup/contracts/hashtags/hashtags.ts'
import type { EditorMarks } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'
import { elementMarks, styleMarks } from '../marks.ts'
import { writeTag } from '../tags.ts'

declare module 'mdast' {
  interface TextData {
    isTag?: boolean
  }
}

/** A character that nobody sees. */
export const gap = '\u200B'

export interface MarkedNode {
  marks: EditorMarks
  node: PhrasingContent
}

type Wrap = (children: PhrasingContent[], value: unknown) => PhrasingContent[]

const inTags = (start: string, children: PhrasingContent[], end: string) => [
  html(start),
  ...children,
  html(end),
]

/** How each mark is written. Of marks that reach equally far, the first one here is outermost. */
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
    (children, value) => inTags(writeTag('span', { style: `${property}: ${value};` }), children, '</span>'),
  ]),
]

const isText = (node?: PhrasingContent): node is Text => node?.type === 'text'
const isBlank = (node?: PhrasingContent) =>
  node?.type === 'break' ||
  (node?.type === 'html' && node.value === '<br />') ||
  (isText(node) && /^[\s\u200B]*$/.test(node.value))

/** Wraps all but the blanks at the edges: beside a blank, the signs of a mark are no signs. */
function wrapWithoutEdges(
  nodes: PhrasingContent[],
  wrap: (children: PhrasingContent[]) => PhrasingContent[],
) {
  const from = nodes.findIndex((node) => !isBlank(node))
  if (from < 0) return nodes
  const to = nodes.findLastIndex((node) => !isBlank(node)) + 1
  const children = nodes.slice(from, to)
  const before = nodes.slice(0, from)
  const after = nodes.slice(to)

  const first = children[0]
  if (isText(first)) {
    const value = first.value.trimStart()
    before.push({ type: 'text', value: first.value.slice(0, first.value.length - value.length) })
    children[0] = { ...first, value }
  }
  const last = children.at(-1)
  if (isText(last)) {
    const value = last.value.trimEnd()
    after.unshift({ type: 'text', value: last.value.slice(value.length) })
    children[children.length - 1] = { ...last, value }
  }
  return [...before, ...wrap(children), ...after]
}

const inlineTag = /^<\/?(?:u|mark|kbd|su[bp]|span|date|b|i|em|strong|small|a|code|s|del|ins)\b/i

/** Whether HTML at the start of a line would be read as a block of its own. */
export const beginsBlock = (node: PhrasingContent) => node.type === 'html' && !inlineTag.test(node.value)

const endsBlank = /[\s\u200B-\u200D\u2060\uFEFF]$/
const tag = new RegExp(`#${hashtagPath}`)

/** A tag begins behind a blank and ends where no more of its path follows. Elsewhere an invisible one helps. */
function separatorOf(before: Text, after: Text): string {
  if (after.data?.isTag && !endsBlank.test(before.value)) return gap
  const last = before.data?.isTag ? before.value.slice(before.value.lastIndexOf('#')) : ''
  return last && (tag.exec(last + after.value)?.[0].length ?? 0) > last.length ? gap : ''
}

/** Texts that only marks without a form of their own kept apart would otherwise get signs between them. */
function joinNeighbours(nodes: PhrasingContent[]): PhrasingContent[] {
  const joined: PhrasingContent[] = []
  for (const node of nodes) {
    const last = joined.at(-1)
    if (isText(node) && !node.value) continue
    if (last?.type === 'break' && beginsBlock(node)) {
      joined[joined.length - 1] = html('<br />')
    }
    if (isText(last) && isText(node)) {
      joined[joined.length - 1] = { ...node, value: last.value + separatorOf(last, node) + node.value }
    } else if (last?.type === 'inlineMath' && node.type === 'inlineMath') {
      joined.push({ type: 'text', value: gap }, node)
    } else if (last?.type === 'inlineCode' && node.type === 'inlineCode') {
      joined[joined.length - 1] = { type: 'inlineCode', value: last.value + node.value }
    } else joined.push(node)
  }
  return joined
}

/** Writes neighbours that share a mark inside one pair of its signs. */
export function wrapInMarks(nodes: MarkedNode[], outer: string[]): PhrasingContent[] {
  const reach = (mark: keyof EditorMarks, from: number) => {
    const value = nodes[from]?.marks[mark]
    if (!value || outer.includes(mark)) return from
    let end = nodes.findIndex(({ marks }, index) => index > from && marks[mark] !== value)
    if (end < 0) end = nodes.length
    while (end > from && isBlank(nodes[end - 1]?.node)) end--
    return end
  }
  const written: PhrasingContent[] = []
  let from = 0
  for (let node = nodes[from]; node; node = nodes[from]) {
    let longest: { to: number; mark: keyof EditorMarks; wrap: Wrap } | undefined
    for (const [mark, wrap] of isBlank(node.node) ? [] : wraps) {
      const to = reach(mark, from)
      if (to > (longest?.to ?? from)) longest = { to, mark, wrap }
    }
    if (!longest) {
      written.push(node.node)
      from++
      continue
    }
    const { to, mark, wrap } = longest
    const value = node.marks[mark]
    const inner = wrapInMarks(nodes.slice(from, to), [...outer, mark])
    written.push(...wrapWithoutEdges(inner, (children) => wrap(children, value)))
    from = to
  }
  return joinNeighbours(written)
}
