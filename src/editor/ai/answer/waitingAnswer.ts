import { type Descendant, ElementApi, PathApi, type Point, type SlateEditor, type TElement } from 'platejs'
import { changeWithoutEdit } from '../../document/changeWithoutEdit.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { type Decide, isSame, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { hasSuggestions } from '../../marks/suggestions/suggestionData.ts'
import { findBlock } from './findBlock.ts'

/** How the note was when a command began. */
interface Start {
  selection: { anchor: Place; focus: Place } | undefined
  /** Blocks with suggestions of people, which the answer takes as accepted. */
  suggested: TElement[]
  /** The last edit before it. */
  edit: object | undefined
}

/** A point by the id of its block: the answer may stand before it meanwhile. */
interface Place extends Point {
  block: unknown
}

const starts = new WeakMap<SlateEditor, Start>()

/** Called before an answer changes what is shown. An answer may change several things, one after the other. */
export function rememberNote(editor: SlateEditor, changed: readonly TElement[]) {
  const begun = hasWaitingAnswer(editor) ? starts.get(editor) : undefined
  if (begun) {
    begun.suggested.push(...changed.filter(hasSuggestions))
    return
  }
  const toPlace = ({ path: [index = 0, ...path], offset }: Point): Place => ({
    block: editor.children[index]?.id,
    path,
    offset,
  })
  const { selection } = editor
  starts.set(editor, {
    selection: selection ? { anchor: toPlace(selection.anchor), focus: toPlace(selection.focus) } : undefined,
    suggested: changed.filter(hasSuggestions),
    edit: editor.history.undos.at(-1),
  })
}

/** Whether an answer is the last thing that has changed the note, so that undo is about it. */
export function isLastChange(editor: SlateEditor): boolean {
  const start = starts.get(editor)
  return start !== undefined && start.edit === editor.history.undos.at(-1) && hasWaitingAnswer(editor)
}

/** Whether the note shows an answer that nobody has accepted yet. */
export const hasWaitingAnswer = (editor: SlateEditor): boolean => editor.children.some(isWaiting)

/** The end of the answer that waits. */
export const lastWaitingBlock = (editor: SlateEditor): TElement | undefined =>
  editor.children.findLast(isWaiting)

/** By block, since a key changes one of a thousand. */
const known = new WeakMap<Descendant, boolean>()

export function isWaiting(node: Descendant): boolean {
  if (!hasSuggestions(node)) return false
  const had = known.get(node)
  if (had !== undefined) return had
  const is =
    node.suggestionTransient === true || (ElementApi.isElement(node) && node.children.some(isWaiting))
  known.set(node, is)
  return is
}

const decideAnswer =
  (decision: 'accept' | 'reject'): Decide =>
  (_, { suggestionTransient }) =>
    suggestionTransient ? decision : undefined

/** Shows the note as it was before the answer. People may have written elsewhere meanwhile, and can still undo that. */
export function discardAnswer(editor: SlateEditor) {
  const { selection, suggested = [] } = starts.get(editor) ?? {}
  starts.delete(editor)
  if (!hasWaitingAnswer(editor)) return
  changeWithoutEdit(editor, () => {
    replaceChildren(editor, [], resolveBlocks(editor.children, decideAnswer('reject')))
    for (const block of suggested) restoreSuggestions(editor, block)
    const [anchor, focus] = [selection?.anchor, selection?.focus].map((place) => pointAt(editor, place))
    if (anchor && focus) editor.tf.select({ anchor, focus })
  })
}

/** Brings back what people have suggested in a block, unless somebody has written there since. */
function restoreSuggestions(editor: SlateEditor, block: TElement) {
  const [accepted] = resolveBlocks([block], () => 'accept')
  const [shown, path] = findBlock(editor, block.id) ?? []
  if (!path || !isSame(shown, accepted)) return
  replaceChildren(editor, PathApi.parent(path), siblingsOf(editor, path).with(path.at(-1) ?? 0, block))
}

function pointAt(editor: SlateEditor, place: Place | undefined): Point | undefined {
  const [, at] = (place && findBlock(editor, place.block)) ?? []
  const point = place && at && { path: [...at, ...place.path], offset: place.offset }
  return point && editor.api.hasPath(point.path) ? point : undefined
}

/** Some blocks as they would be with the answer. */
export const withAnswer = (blocks: Descendant[]): Descendant[] =>
  withoutAnswerMark(resolveBlocks(blocks, decideAnswer('accept')))

/** Makes the answer a part of the note, in one step of undo. */
export function acceptAnswer(editor: SlateEditor) {
  const changed = new Set(editor.children.filter(isWaiting).map(({ id }) => id))
  const accepted = withAnswer(editor.children)
  discardAnswer(editor)
  editor.tf.withNewBatch(() => editor.tf.withoutNormalizing(() => replaceChildren(editor, [], accepted)))
  const last = editor.children.findLastIndex(({ id }) => changed.has(id))
  if (last >= 0) editor.tf.select([last], { edge: 'end' })
}

/** Texts that an answer has written are marked until somebody accepts them. */
export const withoutAnswerMark = (nodes: Descendant[]): Descendant[] =>
  nodes.map((node) => {
    if (!ElementApi.isElement(node)) {
      if (!node.ai) return node
      const { ai: _, ...text } = node
      return text
    }
    const children = withoutAnswerMark(node.children)
    return children.every((child, index) => child === node.children[index]) ? node : { ...node, children }
  })
