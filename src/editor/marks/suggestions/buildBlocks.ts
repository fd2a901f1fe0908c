import { type Descendant, ElementApi, type Point, type TElement, type TText } from 'platejs'
import { isText } from '../../document/nodeKinds.ts'
import { isSame, joinTexts } from './resolveSuggestions.ts'

/** What blocks are built from. Points are places to find again in the blocks. */
export type BuiltToken =
  | { kind: 'character'; character: string; node: TText; link?: TElement }
  | { kind: 'inline'; node: TElement; link?: TElement }
  | { kind: 'line'; node: TElement }
  | { kind: 'block'; node: TElement; points: (Point | undefined)[] }
  | { kind: 'point'; point: number }

interface Line {
  nodes: Descendant[]
  /** By their number, with the length of the line before them. */
  points: Map<number, number>
  length: number
}

export function buildBlocks(tokens: BuiltToken[]) {
  const blocks: TElement[] = []
  const points = new Map<number, Point>()
  let line: Line = { nodes: [], points: new Map(), length: 0 }

  const finishLine = (node: TElement) => {
    const children = joinTexts(line.nodes)
    for (const [point, length] of line.points) {
      const { path, offset } = pointIn(children, length)
      points.set(point, { path: [blocks.length, ...path], offset })
    }
    blocks.push({ ...node, children })
    line = { nodes: [], points: new Map(), length: 0 }
  }

  for (const token of tokens) {
    if (token.kind === 'point') line.points.set(token.point, line.length)
    else if (token.kind === 'line') finishLine(token.node)
    else if (token.kind === 'block') {
      for (const [point, inside] of token.points.entries()) {
        if (inside) points.set(point, { ...inside, path: [blocks.length, ...inside.path] })
      }
      // A line whose end is gone goes on behind the block.
      blocks.push(token.node)
    } else if (token.kind === 'character') addText(line, token.character, token.node, token.link)
    else addNode(line, token.node, token.link)
  }
  if (line.nodes.length > 0) finishLine({ type: 'p', children: [] })
  return { blocks, points }
}

/** The texts that grow by characters from the same node. */
const sources = new WeakMap<TText, TText>()

function addText(line: Line, character: string, node: TText, link?: TElement) {
  const nodes = link ? linkFor(line, link).children : line.nodes
  const last = nodes.at(-1)
  line.length += character.length
  if (last && isText(last) && sources.get(last) === node) {
    last.text += character
    return
  }
  const text = { ...node, text: character }
  sources.set(text, node)
  nodes.push(text)
}

function addNode(line: Line, node: TElement, link?: TElement) {
  const nodes = link ? linkFor(line, link).children : line.nodes
  nodes.push(node)
  line.length += 1
}

/** The link at the end of the line, if it is the same one. */
function linkFor(line: Line, link: TElement): TElement {
  const last = line.nodes.at(-1)
  if (last && ElementApi.isElement(last) && last.type === 'a' && isSame(last.url, link.url)) return last
  const copy = { ...link, children: [] }
  line.nodes.push(copy)
  return copy
}

const lengthOf = (node: Descendant): number => {
  if (!ElementApi.isElement(node)) return node.text.length
  return node.type === 'a' ? node.children.reduce((sum, child) => sum + lengthOf(child), 0) : 1
}

/** The point behind some characters and elements of a line. */
function pointIn(nodes: Descendant[], length: number): Point {
  let rest = length
  for (const [index, node] of nodes.entries()) {
    const size = lengthOf(node)
    if (!ElementApi.isElement(node)) {
      if (rest <= size) return { path: [index], offset: rest }
    } else if (rest < size) {
      const { path, offset } = pointIn(node.children, rest)
      return { path: [index, ...path], offset }
    }
    rest -= size
  }
  return { path: [Math.max(0, nodes.length - 1)], offset: 0 }
}
