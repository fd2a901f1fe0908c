import { type Descendant, ElementApi, type Point, type TElement, type TText } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isAddedLine } from '../../document/trailingLine.ts'
import { isCommentKey } from '../comments/commentMarks.ts'
import type { BuiltToken } from './buildBlocks.ts'
import { isSame, revertUpdate } from './resolveSuggestions.ts'
import {
  blockSuggestion,
  inlineSuggestions,
  isSuggestionKey,
  type SuggestionData,
  suggestionKey,
  withoutSuggestionKeys,
} from './suggestionData.ts'
import { elementOf, type Token } from './tokens.ts'

/** The suggestion that an edit makes. */
export interface NewSuggestion extends Pick<SuggestionData, 'id' | 'createdAt' | 'userId'> {
  /** Set for an answer of the AI, which changes nothing before its review. It may still be growing. */
  answer?: 'growing' | 'finished'
}

/**
 * Decides what becomes of each character, element and end of a line that an edit has inserted, removed or changed: it is
 * marked, or stays as it is, or goes if it was only suggested.
 */
export class ChangeMarker {
  readonly #suggestion: Pick<SuggestionData, 'id' | 'createdAt' | 'userId'>
  readonly #isAnswer: boolean
  /** The mark of what waits for a review. */
  readonly #review: { suggestionTransient?: true }
  readonly #idsAfter: Set<unknown>
  /** Characters of the same texts become one text again. */
  readonly #texts = new Map<TText | undefined, Map<TText | undefined, TText | undefined>>()

  constructor({ id, createdAt, userId, answer }: NewSuggestion, after: Descendant[]) {
    this.#suggestion = { id, createdAt, userId }
    this.#isAnswer = answer !== undefined
    this.#review = this.#isAnswer ? { suggestionTransient: true } : {}
    this.#idsAfter = new Set(after.map((block) => isBlock(block) && block.id))
  }

  /** `points` are places inside of a new box. */
  mark(old: Token | undefined, token: Token | undefined, points: (Point | undefined)[]): BuiltToken[] {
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
    if (newNode) {
      return [{ kind: 'block', node: this.#suggest(withoutSuggestions(newNode), 'insert'), points }]
    }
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
      return this.#markNode(withoutSuggestionKeys(text), 'insert')
    }
    const known = inlineSuggestions(old).at(-1)
    if (!text) {
      if (known?.type === 'insert') return undefined
      return known?.type === 'remove' ? old : this.#markNode(originalOf(old), 'remove')
    }
    if (known?.type === 'insert') return text
    if (known?.type === 'remove') return old
    const changes = changedProperties(originalOf(old), text)
    const clean = withoutSuggestionKeys(text)
    // An answer knows nothing of the comments on the words that it keeps.
    if (this.#isAnswer) Object.assign(clean, commentMarksOf(old))
    return changes ? this.#markNode(clean, 'update', { ...known, ...changes }) : clean
  }

  #combineInline(old: TElement | undefined, element: TElement | undefined): TElement | undefined {
    // The field of a combobox is no part of the text.
    if (/input$/i.test(String((element ?? old)?.type))) return element
    if (!old) return element && this.#markNode(withoutSuggestionKeys(element), 'insert')
    const known = inlineSuggestions(old).at(-1)
    if (!element) {
      if (known?.type === 'insert') return undefined
      return known ? old : this.#markNode(old, 'remove')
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
      ...this.#review,
      suggestion: { ...this.#suggestion, ...changes, type: 'update' } satisfies SuggestionData,
    }
  }

  #remove(box: TElement): TElement | undefined {
    const known = blockSuggestion(box)
    if (known?.type === 'insert') return undefined
    return known ? box : this.#suggest(box, 'remove')
  }

  #suggest(block: TElement, type: SuggestionData['type'], isLineBreak?: true): TElement {
    const suggestion: SuggestionData = { ...this.#suggestion, type, ...(isLineBreak && { isLineBreak }) }
    return { ...block, ...this.#review, suggestion }
  }

  #markNode<Node extends Descendant>(
    node: Node,
    type: SuggestionData['type'],
    known?: Partial<SuggestionData>,
  ): Node {
    const data: SuggestionData = { ...this.#suggestion, ...known, type }
    return {
      ...node,
      ...this.#review,
      ...(isText(node) && { suggestion: true }),
      [suggestionKey(data.id)]: data,
    }
  }
}

const commentMarksOf = (text: TText) =>
  Object.fromEntries(Object.entries(text).filter(([key]) => isCommentKey(key)))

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
