import {
  type Descendant,
  ElementApi,
  NodeIdPlugin,
  type Operation,
  PathApi,
  type Point,
  type SlateEditor,
  type TElement,
} from 'platejs'
import { siblingsOf } from '../../document/siblings.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { decideAnswer, isSame, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { blockSuggestion, hasSuggestions } from '../../marks/suggestions/suggestionData.ts'
import { selectBlocks, selectedIds } from '../../surface/blockSelection.ts'
import { hasEditsSinceCommand } from '../chat/editsSinceCommand.ts'
import { findBlock } from './findBlock.ts'
import { changeAnswer, hasNewMarks, setEditsAside, takeEditsBack } from './olderEdits.ts'
import { selectedPlaces, selectInText } from './placeInText.ts'
import { takeOutWriting } from './takeOutWriting.ts'

/** How the note was when a command began. */
interface Start {
  /** The ends of the selection. */
  selection: Place[]
  /** Blocks with suggestions of people, which the answer takes as accepted. */
  suggested: TElement[]
  /** Whether somebody has gone on writing while the model read the note. */
  wasWriting: boolean
  /** Whether somebody has written in a block that shows the answer, or suggestions as accepted. */
  isWrittenIn?: boolean
}

/** A point by the id of its block: the answer may stand before it meanwhile. */
interface Place extends Point {
  block: unknown
}

const starts = new WeakMap<SlateEditor, Start>()

/** Called before an answer changes what is shown. An answer may change several things, one after the other. */
export function rememberNote(editor: SlateEditor, changed: readonly TElement[]) {
  const begun = starts.get(editor)
  if (begun) {
    begun.suggested.push(...changed.filter(hasSuggestions))
    return
  }
  starts.set(editor, {
    selection: placesOf(editor),
    suggested: changed.filter(hasSuggestions),
    wasWriting: hasEditsSinceCommand(editor),
  })
  setEditsAside(editor)
}

/** Called before each operation. */
export function noticeWriting(editor: SlateEditor, operation: Operation) {
  const start = starts.get(editor)
  if (!start || operation.type === 'set_selection' || editor.api.isSaving() === false) return
  const [index = 0] = operation.path
  const from = operation.type === 'merge_node' ? Math.max(0, index - 1) : index
  const isShown = (block: Descendant) => isWaiting(block) || start.suggested.some(({ id }) => id === block.id)
  if (editor.children.slice(from, index + 1).some(isShown)) start.isWrittenIn = true
}

/** Whether an answer is the last thing that has changed the note, so that undo is about it. */
export const isLastChange = (editor: SlateEditor): boolean =>
  starts.has(editor) && editor.history.undos.length === 0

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

/** Shows the note as it was before the answer. People may have written elsewhere meanwhile, and can still undo that. */
export function discardAnswer(editor: SlateEditor) {
  const { selection = [], suggested = [], isWrittenIn } = starts.get(editor) ?? {}
  const isWritingElsewhere = !isLastChange(editor)
  starts.delete(editor)
  const writeAgain = (isWrittenIn || hasNewMarks(editor)) && takeOutWriting(editor)
  if (hasWaitingAnswer(editor) || suggested.length > 0) {
    changeAnswer(editor, () => {
      replaceChildren(editor, [], resolveBlocks(editor.children, decideAnswer('reject')))
      for (const block of suggested) restoreSuggestions(editor, block)
      if (!isWritingElsewhere) selectPlaces(editor, selection)
    })
  }
  takeEditsBack(editor)
  if (writeAgain) writeAgain()
}

/** Brings back what people have suggested in a block, unless somebody has written there since. */
function restoreSuggestions(editor: SlateEditor, block: TElement) {
  const [accepted] = resolveBlocks([block], () => 'accept')
  const [shown, path] = findBlock(editor, block.id) ?? []
  if (!path || !isSame(shown, accepted)) return
  replaceChildren(editor, PathApi.parent(path), siblingsOf(editor, path).with(path.at(-1) ?? 0, block))
}

const placesOf = ({ selection, children }: SlateEditor): Place[] =>
  selection
    ? [selection.anchor, selection.focus].map(({ path: [index = 0, ...path], offset }) => ({
        block: children[index]?.id,
        path,
        offset,
      }))
    : []

function selectPlaces(editor: SlateEditor, places: readonly Place[]) {
  const [anchor, focus] = places.map(({ block, path, offset }) => {
    const [, at] = findBlock(editor, block) ?? []
    return at && editor.api.hasPath([...at, ...path]) ? { path: [...at, ...path], offset } : undefined
  })
  if (anchor && focus) editor.tf.select({ anchor, focus })
}

/** Some blocks as they would be with the answer. */
export const withAnswer = (blocks: Descendant[]): Descendant[] =>
  withoutAnswerMark(resolveBlocks(blocks, decideAnswer('accept')))

/** Makes the answer a part of the note, in one step of undo. The caret goes there, unless somebody has written meanwhile. */
export function acceptAnswer(editor: SlateEditor) {
  const isWriting = starts.get(editor)?.wasWriting || !isLastChange(editor)
  const places = selectedPlaces(editor, 'accept')
  const changed = new Set(editor.children.filter(isWaiting).map(({ id }) => id))
  const accepted = withAnswer(editor.children)
  discardAnswer(editor)
  withKnownIds(editor, () =>
    editor.tf.withNewBatch(() => editor.tf.withoutNormalizing(() => replaceChildren(editor, [], accepted))),
  )
  if (isWriting) {
    selectBlocks(editor, [])
    selectInText(editor, places)
    return
  }
  const ids = selectedIds(editor)
  // The answer may have more blocks than it was about.
  if (ids.size > 0) selectBlocks(editor, new Set([...ids, ...changed].map(String)))
  const last = editor.children.findLastIndex(({ id }) => changed.has(id))
  if (last >= 0) editor.tf.select([last], { edge: 'end' })
}

/**
 * Makes the answer a part of the note before somebody writes in it: until then nothing in it is stored. `reach` is -1 or 1 for
 * keys that delete backwards or forwards, and may join the line with the one beside it. Returns whether there was an answer.
 */
export function acceptWritten(editor: SlateEditor, reach = 0): boolean {
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  const [from = 0, to = 0] = [start?.path[0], end?.path[0]]
  const isAtEdge =
    (reach < 0 && editor.api.isStart(start, [from])) || (reach > 0 && editor.api.isEnd(end, [to]))
  const [before, after] = isAtEdge ? [Math.min(reach, 0), Math.max(reach, 0)] : [0, 0]
  if (!editor.children.slice(Math.max(0, from + before), to + after + 1).some(hasPreview)) return false
  const places = placesOf(editor)
  acceptAnswer(editor)
  selectPlaces(editor, places)
  return true
}

/**
 * Takes blocks that a correction adds or strikes out as a whole out of it before somebody writes in them: their words would go
 * with the block.
 */
export function keepWrittenBlocks(editor: SlateEditor) {
  if (!editor.selection || !hasWaitingAnswer(editor)) return
  const isWhole = (node: Descendant) => {
    const own = blockSuggestion(node)
    return node.suggestionTransient === true && own !== undefined && own.type !== 'update' && !own.isLineBreak
  }
  editor.tf.unsetNodes(['suggestion', 'suggestionTransient'], {
    at: editor.selection,
    match: isWhole,
    mode: 'all',
  })
}

const hasPreview = (node: Descendant): boolean =>
  isWaiting(node) &&
  (node.suggestionPreview === true || (ElementApi.isElement(node) && node.children.some(hasPreview)))

/** Inserts blocks that have their ids. The framework would look for each of them in the whole note. */
function withKnownIds(editor: SlateEditor, insert: () => void) {
  const filter = editor.getOption(NodeIdPlugin, 'filter')
  editor.setOption(NodeIdPlugin, 'filter', () => false)
  insert()
  editor.setOption(NodeIdPlugin, 'filter', filter)
}

/** Texts that an answer has written are marked until somebody accepts them. */
const withoutAnswerMark = (nodes: Descendant[]): Descendant[] =>
  nodes.map((node) => {
    if (!ElementApi.isElement(node)) {
      if (!node.ai) return node
      const { ai: _, ...text } = node
      return text
    }
    const children = withoutAnswerMark(node.children)
    return children.every((child, index) => child === node.children[index]) ? node : { ...node, children }
  })
