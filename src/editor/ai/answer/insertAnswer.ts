import {
  type Descendant,
  ElementApi,
  NodeApi,
  nanoid,
  type Path,
  type SlateEditor,
  type TElement,
} from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { blockSuggestion, type SuggestionData } from '../../marks/suggestions/suggestionData.ts'
import { findBlock } from './findBlock.ts'
import { showBlocks } from './showBlocks.ts'
import { rememberNote } from './waitingAnswer.ts'

/** Shows an answer in the note, as far as it has come. */
export type WriteAnswer = (answer: EditorBlock[], isGrowing: boolean) => void

/** Prepares to write an answer behind the block with the caret, or in its place if that is an empty line. */
export function insertAnswer(editor: SlateEditor): WriteAnswer {
  const path = placeOf(editor)
  const start = NodeApi.get<TElement>(editor, path)
  const isReplaced = start?.type === 'p' && !start.listStyleType && editor.api.isEmpty(path)
  rememberNote(editor, [])
  const id = nanoid()
  const [createdAt, userId] = [Date.now(), editor.getOption(SuggestionPlugin, 'currentUserId')]
  const preview = (type: SuggestionData['type']) => ({
    suggestion: { id, createdAt, userId, type } satisfies SuggestionData,
    suggestionTransient: true,
    suggestionPreview: true,
  })
  /** By the block of the answer, so that finished ones are not compared again. */
  const shown = new WeakMap<EditorBlock, TElement>()
  const show = (block: EditorBlock) => {
    const known = shown.get(block) ?? { ...withAnswerMark(block), ...preview('insert') }
    shown.set(block, known)
    return known
  }
  let written: TElement[] = []
  return (answer, isGrowing) => {
    const [source, place] = findBlock(editor, start?.id) ?? []
    // Somebody may have joined the source with another block, or written new lines behind it.
    const at = place ?? findBlock(editor, written[0]?.id)?.[1]
    if (!at) return
    if (isReplaced && source && !source.suggestionPreview)
      showBlocks(editor, at, 1, [{ ...source, ...preview('remove') }])
    const siblings = siblingsOf(editor, at)
    const isWritten = (block: TElement) => block.id !== start?.id && blockSuggestion(block)?.id === id
    const first = siblings.findIndex(isWritten)
    const from = first < 0 ? (at.at(-1) ?? 0) + 1 : first
    const end = siblings.findIndex((block, index) => index >= from && !isWritten(block))
    const count = (end < 0 ? siblings.length : end) - from
    const blocks = answer.map(show)
    const last = isGrowing && blocks.pop()
    if (last) blocks.push(withEndMark(last))
    // The editor numbers lists in its own way, so what it shows can't tell which blocks are finished.
    const known = count === written.length ? written : []
    const changed = blocks.findIndex((next, index) => next !== known[index])
    const kept = changed < 0 ? blocks.length : changed
    showBlocks(editor, [...at.slice(0, -1), from + kept], count - kept, blocks.slice(kept))
    written = blocks
  }
}

/** Columns hold blocks of their own. The cells of a table only hold text, so the answer comes behind it. */
function placeOf(editor: SlateEditor): Path {
  const { path } = editor.selection?.focus ?? { path: [0] }
  const isInColumn = NodeApi.get<Descendant>(editor, path.slice(0, 1))?.type === 'column_group'
  return path.slice(0, isInColumn ? 3 : 1)
}

/** Marks the text at which an answer is growing. */
function withEndMark(element: TElement): TElement {
  const index = element.children.findLastIndex((child) => ElementApi.isElement(child) || child.text)
  const last = element.children[index]
  if (!last) return element
  const marked: Descendant = ElementApi.isElement(last) ? withEndMark(last) : { ...last, ai: 'end' }
  return { ...element, children: element.children.with(index, marked) }
}

function withAnswerMark<Element extends TElement>(element: Element): Element {
  const children = element.children.map((child): Descendant => {
    if (ElementApi.isElement(child)) return withAnswerMark(child)
    return child.text ? { ...child, ai: true } : child
  })
  return { ...element, children }
}
