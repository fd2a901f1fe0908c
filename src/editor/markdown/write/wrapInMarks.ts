import type { PhrasingContent } from 'mdast'
import type { EditorMarks } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'
import { elementMarks, styleMarks } from '../marks.ts'
import { writeTag } from '../tags.ts'
import { isTextNode, joinNeighbours } from './joinNeighbours.ts'
import { partFromWords } from './partFromWords.ts'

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

const isBlank = (node?: PhrasingContent) =>
  node?.type === 'break' ||
  (node?.type === 'html' && node.value === '<br />') ||
  (isTextNode(node) && /^[\s\u200B]*$/.test(node.value))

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
  return partFromWords(joinNeighbours(written))
}
