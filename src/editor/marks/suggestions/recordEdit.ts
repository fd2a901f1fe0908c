import { type Descendant, ElementApi, NodeApi, type Point, type TElement, type TText } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isAddedLine } from '../../document/trailingLine.ts'
import { isCommentKey } from '../comments/commentMarks.ts'
import { alignEdit } from './alignEdit.ts'
import type { Step } from './alignTokens.ts'
import { type BuiltToken, buildBlocks } from './buildBlocks.ts'
import { isLine, isSame, revertUpdate } from './resolveSuggestions.ts'
import {
  blockSuggestion,
  inlineSuggestions,
  isSuggestionKey,
  type SuggestionData,
  suggestionKey,
  withoutSuggestionKeys,
} from './suggestionData.ts'
import { elementOf, suggestionIn, type Token, tokensBefore } from './tokens.ts'

/** The suggestion that an edit makes. */
export type NewSuggestion = Pick<SuggestionData, 'id' | 'createdAt' | 'userId'>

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
  const steps = alignEdit(before, after, replaced)
  const recorder = new Recorder(neighbourOf(steps, fresh) ?? fresh, after)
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
    built.push(...recorder.combine(old, token, { inside, side }))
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

class Recorder {
  readonly #suggestion: NewSuggestion
  readonly #idsAfter: Set<unknown>
  /** Characters of the same texts become one text again. */
  readonly #texts = new Map<TText | undefined, Map<TText | undefined, TText | undefined>>()

  constructor({ id, createdAt, userId }: NewSuggestion, after: Descendant[]) {
    this.#suggestion = { id, createdAt, userId }
    this.#idsAfter = new Set(after.map((block) => isBlock(block) && block.id))
  }

  combine(old: Token | undefined, token: Token | undefined, places: InnerPlaces): BuiltToken[] {
    const { kind, link } = token ?? old ?? {}
    if (kind === 'character') {
      const character = token ?? old
      const node = this.#combineTexts(textOf(old), textOf(token))
      return node && character?.kind === 'character'
        ? [{ kind, character: character.character, node, link }]
        : []
    }
    const [oldNode, newNode] = [elementOf(old), elementOf(token)]
    if (kind === 'inline') {
      const node = this.#combineInline(oldNode, newNode)
      return node ? [{ kind, node, link }] : []
    }
    if (kind === 'line') {
      const node = this.#combineLines(oldNode, newNode)
      return node ? [{ kind, node }] : []
    }
    if (oldNode && newNode) return [this.#combineBoxes(oldNode, newNode, places)]
    if (newNode) return [{ kind: 'block', node: this.#insert(newNode), points: places.inside }]
    const node = oldNode && this.#remove(oldNode)
    return node ? [{ kind: 'block', node, points: [] }] : []
  }

  #combineTexts(old: TText | undefined, text: TText | undefined): TText | undefined {
    const known = this.#texts.get(old) ?? new Map<TText | undefined, TText | undefined>()
    this.#texts.set(old, known)
    if (!known.has(text)) known.set(text, this.#combineMarks(old, text))
    return known.get(text)
  }

  #combineMarks(old: TText | undefined, text: TText | undefined): TText | undefined {
    if (!old) {
      // Removed text that the edit has moved. It stays where it was.
      if (!text || inlineSuggestions(text).at(-1)?.type === 'remove') return undefined
      return this.#mark(withoutSuggestionKeys(text), 'insert')
    }
    const known = inlineSuggestions(old).at(-1)
    if (!text) {
      if (known?.type === 'insert') return undefined
      return known?.type === 'remove' ? old : this.#mark(originalOf(old), 'remove')
    }
    if (known?.type === 'insert') return text
    if (known?.type === 'remove') return old
    const changes = changedProperties(originalOf(old), text)
    return changes
      ? this.#mark(withoutSuggestionKeys(text), 'update', { ...known, ...changes })
      : withoutSuggestionKeys(text)
  }

  #combineInline(old: TElement | undefined, element: TElement | undefined): TElement | undefined {
    // The field of a combobox is no part of the text.
    if (/input$/i.test(String((element ?? old)?.type))) return element
    if (!old) return element && this.#mark(withoutSuggestionKeys(element), 'insert')
    const known = inlineSuggestions(old).at(-1)
    if (!element) {
      if (known?.type === 'insert') return undefined
      return known ? old : this.#mark(old, 'remove')
    }
    const [text] = element.children
    const [oldText] = old.children
    if (known || !text || !oldText || !isText(text) || !isText(oldText)) return element
    const marked = this.#combineTexts(oldText, text)
    return marked ? { ...element, children: [marked] } : element
  }

  /** For the ends of lines. The kind of a line changes at once. */
  #combineLines(old: TElement | undefined, line: TElement | undefined): TElement | undefined {
    if (!old) {
      if (!line || isAddedLine(line)) return line
      return this.#suggest(withoutSuggestionKeys(line), 'insert', true)
    }
    const known = blockSuggestion(old)
    if (!line) {
      if (known?.type === 'insert') return undefined
      if (known?.type === 'remove') return old
      return this.#suggest(known ? revertUpdate(old, known) : old, 'remove', true)
    }
    // A joined or a divided line has the suggestion of the wrong end.
    const combined: TElement = { ...line, suggestion: known }
    if (!known) Reflect.deleteProperty(combined, 'suggestion')
    if (line.id === old.id || this.#idsAfter.has(old.id)) return combined
    // A line that was joined with the one before it has the kind of that, until the edit is rejected.
    combined.id = old.id
    const original = known?.type === 'update' ? revertUpdate(old, known) : old
    const changes = changedProperties(original, combined)
    if (!changes || (known && known.type !== 'update')) return changes ? old : combined
    return {
      ...combined,
      suggestion: { ...this.#suggestion, ...changes, type: 'update' } satisfies SuggestionData,
    }
  }

  #remove(box: TElement): TElement | undefined {
    const known = blockSuggestion(box)
    if (known?.type === 'insert') return undefined
    return known ? box : this.#suggest(box, 'remove')
  }

  #insert(box: TElement): TElement {
    return this.#suggest(withoutSuggestions(box), 'insert')
  }

  #combineBoxes(old: TElement, box: TElement, { inside, side }: InnerPlaces): BuiltToken {
    if (old.children === box.children || box.children.every(isText)) {
      return { kind: 'block', node: box, points: inside }
    }
    const isGrid = /^(?:table|tr|column_group)$/.test(box.type)
    if (!isGrid) {
      const known = inside.flatMap((point) => point ?? [])
      const { blocks, points } = recordEdit(old.children, box.children, this.#suggestion, {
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
      const built = this.#combineBoxes(before, child, { inside: inner, side })
      if (built.kind !== 'block') return child
      points = points.map((point, at) => {
        const found = built.points[at]
        return found ? { ...found, path: [index, ...found.path] } : point
      })
      return built.node
    })
    return { kind: 'block', node: { ...box, children }, points }
  }

  #suggest(block: TElement, type: SuggestionData['type'], isLineBreak?: true): TElement {
    const suggestion: SuggestionData = { ...this.#suggestion, type, ...(isLineBreak && { isLineBreak }) }
    return { ...block, suggestion }
  }

  #mark<Node extends Descendant>(
    node: Node,
    type: SuggestionData['type'],
    known?: Partial<SuggestionData>,
  ): Node {
    const data: SuggestionData = { ...this.#suggestion, ...known, type }
    return { ...node, ...(isText(node) && { suggestion: true }), [suggestionKey(data.id)]: data }
  }
}

const textOf = (token?: Token) => (token?.kind === 'character' ? token.node : undefined)

/** A text as it was before its marks were changed. */
function originalOf(text: TText): TText {
  const updates = inlineSuggestions(text).filter(({ type }) => type === 'update')
  return withoutSuggestionKeys(updates.reduce(revertUpdate, text))
}

const structure = ['text', 'children', 'id']

/** The marks of a text, or the properties of a line, that are different, or undefined if none are. */
function changedProperties(before: Descendant, after: Descendant) {
  const marksOf = (node: Descendant) =>
    Object.entries(node).filter(
      ([key]) => !structure.includes(key) && !isCommentKey(key) && !isSuggestionKey(key),
    )
  const properties = marksOf(before).filter(([key, value]) => !isSame(value, after[key]))
  const newProperties = marksOf(after).filter(([key, value]) => !isSame(value, before[key]))
  if (properties.length + newProperties.length === 0) return undefined
  return {
    properties: Object.fromEntries(properties),
    newProperties: Object.fromEntries(newProperties),
  }
}

function withoutSuggestions(node: TElement): TElement {
  const clean = withoutSuggestionKeys(node)
  const children = clean.children.map((child) =>
    ElementApi.isElement(child) ? withoutSuggestions(child) : withoutSuggestionKeys(child),
  )
  return { ...clean, children }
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
