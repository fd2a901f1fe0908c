import { type Descendant, ElementApi, type Path, type SlateEditor, type TElement, type TRange } from 'platejs'
import { useEditorRef } from 'platejs/react'
import { useSyncExternalStore } from 'react'
import { createListeners } from '../../platform/createListeners.ts'
import { blockKindOf } from '../document/blockKinds.ts'
import { isInTable } from '../document/isInTable.ts'
import { isBlock } from '../document/nodeKinds.ts'

type ListKind = 'bulleted' | 'numbered' | 'todo'

/** What the toolbars show of the selection. */
export interface SelectionState {
  /** The marks of the text that is typed next. */
  marks: Readonly<Record<string, unknown>>
  /** The kind of the selected blocks, if it is the same for all of them. */
  kind: string | undefined
  lists: ReadonlySet<ListKind>
  isInLink: boolean
  /** Links and formulas can't span several. Without a selection, they go to the end of the note. */
  isInOneBlock: boolean
  /** Cells store text, inline elements and pictures only. */
  isInTable: boolean
  /** Code has no marks and no elements. */
  isInCode: boolean
}

/**
 * Re-renders the component when the selected part of the state changes, which must be a primitive value or keep its
 * identity. The state is computed once per change, for all buttons of an editor.
 */
export function useSelectionState<Value>(select: (state: SelectionState) => Value): Value {
  const editor = useEditorRef()
  return useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => select(selectionState(editor)),
  )
}

/** Calls back after each change of the document or the selection. Returns a cleanup function. */
export const watchEditor = (editor: SlateEditor, listener: () => void) =>
  storeOf(editor).listeners.subscribe(listener)

/** Called after each change of the document or the selection. */
export const notifyToolbars = (editor: SlateEditor) => storeOf(editor).listeners.notify()

interface Store {
  listeners: ReturnType<typeof createListeners>
  /** What the state was computed from: each change replaces at least one of them. */
  source: Pick<SlateEditor, 'children' | 'selection' | 'marks'>
  state: SelectionState
}

const stores = new WeakMap<SlateEditor, Store>()

function storeOf(editor: SlateEditor): Store {
  const known = stores.get(editor)
  if (known) return known
  const store = { listeners: createListeners(), source: sourceOf(editor), state: readSelection(editor) }
  stores.set(editor, store)
  return store
}

const sourceOf = ({ children, selection, marks }: SlateEditor) => ({ children, selection, marks })

export function selectionState(editor: SlateEditor): SelectionState {
  const store = storeOf(editor)
  const { children, selection, marks } = store.source
  if (children !== editor.children || selection !== editor.selection || marks !== editor.marks) {
    store.source = sourceOf(editor)
    store.state = readSelection(editor)
  }
  return store.state
}

/** The selection as people see it: after a triple click on a line, it goes on to the start of the next one. */
export function shownSelection(editor: SlateEditor): TRange | null {
  const { selection } = editor
  return selection && !isInTable(editor) ? editor.api.unhangRange(selection) : selection
}

function readSelection(editor: SlateEditor): SelectionState {
  const { selection } = editor
  const shown = shownSelection(editor)
  const [start, end] = (shown && editor.api.edges(shown)) ?? []
  const kinds = new Set<string>()
  const lists = new Set<ListKind>()
  let count = 0
  if (start && end) {
    for (const [block, parent] of coveredBlocks(editor, start.path, end.path)) {
      count += 1
      const kind = blockKindOf(block)
      // Its paragraphs are what makes a quote.
      kinds.add(kind === 'p' && parent === 'blockquote' ? parent : kind)
      const list = listKindOf(block)
      if (list) lists.add(list)
    }
  }
  const [kind = 'p', another] = kinds
  return {
    marks: (selection && editor.api.marks()) ?? {},
    kind: another ? undefined : kind,
    lists,
    isInLink: !!selection && !!editor.api.above({ match: { type: 'a' } }),
    isInOneBlock: count < 2,
    isInTable: isInTable(editor),
    isInCode: kind === 'code_block' && !another,
  }
}

const bullets = ['disc', 'circle', 'square']
const numbers = ['decimal', 'lower-alpha', 'upper-alpha', 'lower-roman', 'upper-roman']

function listKindOf({ type, listStyleType, checked }: TElement): ListKind | undefined {
  const style = String(listStyleType)
  if (checked !== undefined) return type === 'p' && style === 'todo' ? 'todo' : undefined
  if (bullets.includes(style)) return 'bulleted'
  return numbers.includes(style) ? 'numbered' : undefined
}

/**
 * The lowest blocks between two paths, with the types of their parents. Code counts as one block. The framework's search
 * takes 20 times as long, which is felt while somebody selects a long note.
 */
function* coveredBlocks(
  { type, children }: { type?: unknown; children: Descendant[] },
  [first = 0, ...from]: Path = [],
  [last = children.length - 1, ...to]: Path = [],
): Generator<[block: TElement, parentType: unknown]> {
  for (let index = first; index <= last; index += 1) {
    const block = children[index]
    if (!block || !ElementApi.isElement(block) || !isBlock(block)) continue
    const [child] = block.children
    const isBox = block.type !== 'code_block' && child !== undefined && isBlock(child)
    if (isBox) {
      yield* coveredBlocks(block, index === first ? from : undefined, index === last ? to : undefined)
    } else yield [block, type]
  }
}
