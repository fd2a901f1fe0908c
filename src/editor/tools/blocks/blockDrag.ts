import { type Path, PathApi, type PathRef, type SlateEditor, type TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { isInTable } from '../../document/isInTable.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { isOpen, unfold } from '../../document/toggles.ts'
import { heldCount, selectBlocks } from '../../surface/blockSelection.ts'
import { holdInToggle } from '../../writing/blocks/heldBlocks.ts'
import { moveHeader } from '../../writing/blocks/tableHeader.ts'
import { addFootnotes } from '../../writing/inline/joinFootnotes.ts'
import { missingFootnotes } from '../../writing/inline/missingFootnotes.ts'
import { withNewFootnotes } from '../../writing/inline/withNewFootnotes.ts'
import { copiesOf } from './blockCommands.ts'
import { blockAround, blockBeside, blockInCell, entryOf } from './blockElements.ts'

/** What is being dragged: blocks anywhere, or the rows of one table or the columns of one layout among each other. */
export interface Drag {
  kind: 'block' | 'row' | 'column'
  editor: PlateEditor
  refs: PathRef[]
}

/** The gap that something would be dropped into. */
export interface DropTarget {
  element: HTMLElement
  path: Path
  side: 'before' | 'after'
}

/** One for the page, since blocks can be dragged from one editor to another. */
let current: Drag | undefined

export const currentDrag = () => current

export function startDrag(editor: PlateEditor, kind: Drag['kind'], paths: Path[]) {
  endDrag()
  current = { editor, kind, refs: paths.map((path) => editor.api.pathRef(path)) }
  document.body.classList.add('dragging')
}

export function endDrag() {
  for (const ref of current?.refs ?? []) ref.unref()
  current = undefined
  document.body.classList.remove('dragging')
}

const pathsOf = ({ refs }: Drag): Path[] => refs.flatMap((ref) => (ref.current ? [ref.current] : []))

const nodesOf = (drag: Drag): TElement[] =>
  pathsOf(drag).flatMap((at) => drag.editor.api.node<TElement>(at)?.[0] ?? [])

/** Table cells store text and pictures only. */
const fitsCell = ({ type, indent }: TElement) => /^(?:p|img)$/.test(type) && !indent

function hasPicturesOnly(data: DataTransfer | null | undefined): boolean {
  const items = [...(data?.items ?? [])]
  return items.length > 0 && items.every(({ type }) => type.startsWith('image/'))
}

/** Where the pointer or a finger is. A pointer may carry files. */
export type DropPoint = Pick<MouseEvent, 'clientX' | 'clientY' | 'target'> &
  Partial<Pick<DragEvent, 'dataTransfer'>>

/** The gap at a point. Undefined where the drop would change nothing, or where the blocks could not be stored. */
export function dropTargetAt(
  editor: PlateEditor,
  drag: Drag | undefined,
  { clientX, clientY, target, dataTransfer }: DropPoint,
): DropTarget | undefined {
  const surface = editor.api.toDOMNode(editor)
  if (!surface) return undefined
  const kind = drag?.kind ?? 'block'
  const around = target instanceof Element ? target : null
  const fitsCells = drag ? nodesOf(drag).every(fitsCell) : hasPicturesOnly(dataTransfer)
  const element =
    kind === 'row'
      ? around?.closest<HTMLElement>('tr')
      : kind === 'column'
        ? around?.closest<HTMLElement>('[data-column]')
        : ((fitsCells ? blockInCell(around) : undefined) ??
          blockAround(surface, target) ??
          blockBeside(surface, clientY))
  const path = element && entryOf(editor, element)?.[1]
  if (!element || !path) return undefined
  const { top, height, left, width } = element.getBoundingClientRect()
  const isLeftHalf = clientX < left + width / 2
  const isBefore =
    kind === 'column' ? isLeftHalf !== element.matches(':dir(rtl)') : clientY < top + height / 2
  const found: DropTarget = { element, path, side: isBefore ? 'before' : 'after' }
  return !drag || canDrop(editor, drag, found) ? found : undefined
}

function canDrop(editor: PlateEditor, drag: Drag, { path, side }: DropTarget): boolean {
  const paths = pathsOf(drag)
  const [first] = paths
  if (!first) return false
  if (drag.editor !== editor) return drag.kind === 'block'
  if (drag.kind !== 'block' && !PathApi.isSibling(first, path)) return false
  if (paths.some((dragged) => PathApi.equals(dragged, path) || PathApi.isAncestor(dragged, path)))
    return false
  // Columns in columns would be too narrow to read.
  const isInColumn = path.length > 1 && drag.kind === 'block'
  if (isInColumn && paths.some((dragged) => editor.api.node(dragged)?.[0].type === 'column_group'))
    return false
  const isRun = paths.every((dragged, index) => {
    const before = paths[index - 1]
    return !before || PathApi.equals(PathApi.next(before), dragged)
  })
  const gap = side === 'before' ? path : PathApi.next(path)
  const last = paths.at(-1)
  const isSameGap = PathApi.equals(gap, first) || (!!last && PathApi.equals(gap, PathApi.next(last)))
  return !(isRun && isSameGap)
}

/** Moves what is dragged into a gap, and selects it. */
export function drop(editor: PlateEditor, drag: Drag, target: DropTarget) {
  const { path } = target
  if (drag.kind === 'block' && isInTable(editor, path)) return dropInCell(editor, drag, target)
  asOneStep(editor, () => {
    moveDragged(editor, drag, gapOf(editor, target))
    if (drag.kind === 'row') moveHeader(editor, PathApi.parent(path))
  })
  const [first] = pathsOf(drag)
  if (!first) return
  if (drag.kind === 'block') unfold(editor, first)
  if (drag.kind === 'row') editor.tf.select(first)
}

/** Moves blocks into a table cell, where they can't be selected as a whole: the caret goes behind them. */
function dropInCell(editor: PlateEditor, drag: Drag, target: DropTarget) {
  const cell = editor.api.pathRef(PathApi.parent(target.path))
  const [line] = editor.api.node<TElement>(target.path) ?? []
  const isEmptyLine = line?.type === 'p' && editor.api.isEmpty(target.path)
  const place = editor.api.pathRef(target.path)
  asOneStep(editor, () => {
    moveDragged(editor, drag, gapOf(editor, target))
    const at = place.unref()
    if (isEmptyLine && at) editor.tf.removeNodes({ at })
  })
  selectBlocks(editor, [])
  const path = cell.unref()
  if (path) editor.tf.select(path, { edge: 'end' })
}

/** Undo takes all of it back. */
const asOneStep = (editor: SlateEditor, change: () => void) =>
  editor.tf.withNewBatch(() => editor.tf.withoutNormalizing(change))

function moveDragged(editor: PlateEditor, drag: Drag, gap: Path) {
  if (drag.editor === editor) {
    moveTo(editor, drag.refs, gap)
    const [first, ...others] = pathsOf(drag)
    if (first) holdInToggle(editor, first, others.length + 1)
    return
  }
  const moved = nodesOf(drag)
  // Looking for footnotes parses the rest of a long note, which may belong above the gap.
  const place = editor.api.pathRef(gap)
  const all = withNewFootnotes(editor, copiesOf([...moved, ...missingFootnotes(drag.editor, moved)]))
  const copies = all.slice(0, moved.length)
  const at = place.unref() ?? gap
  editor.tf.insertNodes(copies, { at })
  holdInToggle(editor, at, copies.length)
  addFootnotes(editor, all.slice(moved.length))
  drag.editor.tf.withoutNormalizing(() => {
    for (const at of pathsOf(drag).toReversed()) drag.editor.tf.removeNodes({ at })
  })
  selectBlocks(drag.editor, [])
  selectBlocks(
    editor,
    copies.map(({ id }) => String(id)),
  )
}

export const gapOf = (editor: SlateEditor, { path, side }: DropTarget): Path =>
  side === 'before' ? path : gapBehind(editor, path)

/** Behind a block and what a closed toggle hides under it. */
function gapBehind(editor: SlateEditor, path: Path): Path {
  const [block] = editor.api.node<TElement>(path) ?? []
  if (block?.type !== 'toggle' || isOpen(editor, block)) return PathApi.next(path)
  const index = path.at(-1) ?? 0
  return [...PathApi.parent(path), index + heldCount(siblingsOf(editor, path), index) + 1]
}

/** Moves nodes one behind the other into a gap, whose path is that of the node behind it. */
function moveTo(editor: SlateEditor, refs: PathRef[], gap: Path) {
  let at = gap
  for (const ref of refs) {
    const from = ref.current
    if (!from) continue
    // Among siblings, the path is that after the move: everything behind the old place moves up.
    const isFromAbove = PathApi.isSibling(from, at) && PathApi.isBefore(from, at)
    const to = isFromAbove ? PathApi.previous(at) : at
    if (to && !PathApi.equals(from, to)) editor.tf.moveNodes({ at: from, to })
    if (ref.current) at = PathApi.next(ref.current)
  }
}
