import { type Descendant, NodeApi, type Point, type TElement } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isAddedLine } from '../../document/trailingLine.ts'
import { alignEdit } from './alignEdit.ts'
import type { Step } from './alignTokens.ts'
import { type BuiltToken, buildBlocks } from './buildBlocks.ts'
import { ChangeMarker, type NewSuggestion } from './ChangeMarker.ts'
import { isLine } from './resolveSuggestions.ts'
import { inlineSuggestions } from './suggestionData.ts'
import { elementOf, suggestionIn, type Token, tokensBefore } from './tokens.ts'

interface Places {
  /** In the blocks after the edit. */
  points: Point[]
  /** Whether they belong to what follows them, or to what is before. Deleted text may be between the two. */
  side: 'before' | 'after'
  /** The ends of selected text before the edit that has replaced it. */
  replaced?: Point[]
}

interface Recorded {
  blocks: Descendant[]
  /** The given points in these blocks. */
  points: Point[]
}

/**
 * Combines some blocks before and after an edit into blocks that show it as a suggestion: what was deleted is still there,
 * marked as removed, and what is new is marked as inserted. Accepted, they are the blocks after the edit, and rejected those
 * before it, whatever the edit was.
 */
export function recordEdit(
  before: Descendant[],
  after: Descendant[],
  fresh: NewSuggestion,
  { points, side, replaced = [] }: Places = { points: [], side: 'after' },
): Recorded {
  if (isContinued(before, after) || isNewStructure(before, after)) return { blocks: after, points }
  const line = after.at(-1)
  if (after.length > 1 && line && isBlock(line) && isAddedLine(line) && !before.includes(line)) {
    // The editor adds it behind a last heading or table. It is not what somebody wrote.
    const rest = recordEdit(before, after.slice(0, -1), fresh, { points, side, replaced })
    return { blocks: [...rest.blocks, line], points: rest.points }
  }
  const steps = alignEdit(before, after, replaced, fresh.answer)
  const suggestion = neighbourOf(steps, fresh) ?? fresh
  const marker = new ChangeMarker(suggestion, after)
  const indexes = points.map(({ path, offset }) => tokensBefore(after, path, offset))
  const built: BuiltToken[] = []
  const addPoints = (count: number) => {
    for (const [point, index] of indexes.entries()) if (index === count) built.push({ kind: 'point', point })
  }
  let count = 0
  if (side === 'after') addPoints(0)
  for (const [old, token] of steps) {
    if (token && side === 'before') addPoints(count)
    const inside = points.map(({ path: [index = 0, ...path], offset }) =>
      token?.kind === 'block' && after[index] === token.node ? { path, offset } : undefined,
    )
    const [oldBox, box] = token?.kind === 'block' ? [elementOf(old), elementOf(token)] : []
    if (oldBox && box) built.push(recordBox(oldBox, box, suggestion, { inside, side }))
    else built.push(...marker.mark(old, token, inside))
    if (!token) continue
    count += 1
    if (side === 'after') addPoints(count)
  }
  if (side === 'before') addPoints(count)
  const { blocks, points: found } = buildBlocks(built)
  return { blocks, points: points.map((point, index) => found.get(index) ?? point) }
}

interface InnerPlaces {
  inside: (Point | undefined)[]
  side: Places['side']
}

/** Records what has changed inside of a box. */
function recordBox(
  old: TElement,
  box: TElement,
  suggestion: NewSuggestion,
  { inside, side }: InnerPlaces,
): BuiltToken {
  if (old.children === box.children || box.children.every(isText)) {
    return { kind: 'block', node: box, points: inside }
  }
  const isGrid = /^(?:table|tr|column_group)$/.test(box.type)
  if (!isGrid) {
    const known = inside.flatMap((point) => point ?? [])
    const { blocks, points } = recordEdit(old.children, box.children, suggestion, {
      points: known,
      side,
    })
    const found = inside.map((point) => point && points[known.indexOf(point)])
    return { kind: 'block', node: { ...box, children: blocks }, points: found }
  }
  // Rows and columns change at once.
  let points = inside
  const children = box.children.map((child, index) => {
    const before = old.children.find((other) => other.id === child.id)
    if (!before || before === child || !isBlock(before) || !isBlock(child)) return child
    const inner = inside.map((point) =>
      point?.path[0] === index ? { ...point, path: point.path.slice(1) } : undefined,
    )
    const built = recordBox(before, child, suggestion, { inside: inner, side })
    if (built.kind !== 'block') return child
    points = points.map((point, at) => {
      const found = built.points[at]
      return found ? { ...found, path: [index, ...found.path] } : point
    })
    return built.node
  })
  return { kind: 'block', node: { ...box, children }, points }
}

/** An edit right beside a suggestion of the same person continues it. */
function neighbourOf(steps: Step<Token>[], { userId }: NewSuggestion): NewSuggestion | undefined {
  const isChanged = ([old, token]: Step<Token>) => !old || !token
  const first = steps.findIndex(isChanged)
  if (first < 0) return undefined
  const last = steps.findLastIndex(isChanged)
  const beside = [...steps.slice(Math.max(0, first - 1), first), ...steps.slice(first, last + 2)]
  for (const [old] of beside) {
    const data = old && suggestionIn(old)
    if (data && data.type !== 'update' && data.userId === userId) return data
  }
  return undefined
}

/** Whether only text inside an insertion has changed, as at most keys. */
function isContinued([before, ...others]: Descendant[], [after, ...more]: Descendant[]): boolean {
  if (!before || !after || others.length > 0 || more.length > 0) return false
  if (!isBlock(before) || !isBlock(after) || before.children.length !== after.children.length) return false
  if (before.id !== after.id || !isLine(before)) return false
  const changed = after.children.findIndex((child, index) => child !== before.children[index])
  const [old, text] = [before.children[changed], after.children[changed]]
  if (!old || !text || !isText(old) || !isText(text)) return false
  const rest = after.children.slice(changed + 1)
  if (rest.some((child, index) => child !== before.children[changed + 1 + index])) return false
  const [known] = inlineSuggestions(text)
  return known?.type === 'insert' && known.id === inlineSuggestions(old)[0]?.id
}

/** Whether the same lines are in other boxes, such as a quote. Like their kind, this changes at once. */
function isNewStructure(before: Descendant[], after: Descendant[]): boolean {
  const shapes = [before, after].map((blocks) => blocks.map(shapeOf).join())
  if (shapes[0] === shapes[1]) return false
  const lines = [before, after].map((blocks) => JSON.stringify(blocks.flatMap(linesIn)))
  return lines[0] === lines[1]
}

function shapeOf(node: Descendant): string {
  if (!isBlock(node) || isLine(node)) return ''
  return `${node.type}(${node.children.map(shapeOf).join()})`
}

function linesIn(node: Descendant): unknown[] {
  if (!isBlock(node)) return []
  if (isLine(node)) return [NodeApi.string(node)]
  return node.children.some(isBlock) ? node.children.flatMap(linesIn) : [node.id]
}
