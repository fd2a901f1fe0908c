import { type Path, PathApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { takeDroppedFiles } from '../../../attachments/uploads/takeDroppedFiles.ts'
import { mediaQuery } from '../../../platform/useMediaQuery.ts'
import { followPointer } from '../../../ui/gestures/followPointer.ts'
import { selectBlocks, selectedBlocks, selectedIds, withHeldBlocks } from '../../surface/blockSelection.ts'
import { syncSelection } from '../../surface/caret/syncSelection.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { watchEditor } from '../../surface/selectionState.ts'
import { insertMedia } from '../../writing/media/insertMedia.ts'
import {
  currentDrag,
  type Drag,
  type DropPoint,
  type DropTarget,
  drop,
  dropTargetAt,
  endDrag,
  gapOf,
  startDrag,
} from './blockDrag.ts'
import { blockAround, blockBeside, entryOf } from './blockElements.ts'
import { showPreview } from './dragPreview.ts'
import { focusBlockSelection } from './focusBlockSelection.ts'
import { scrollNearEdge } from './scrollNearEdge.ts'

type Kind = Drag['kind']

const blockDataType = 'application/x-quenzo-block'

/** Where there is no pointer that hovers, or no room beside the text, the handles stand where the caret is. */
const followsCaret = mediaQuery('(width < 640px), (hover: none)')

/** Moves the handles to what is under the pointer or, on phones and tablets, to what holds the caret. */
export class HandleTracker {
  readonly #editor: PlateEditor
  /** Adds dropped files to the note that the text can't have. */
  readonly #attach: ((files: readonly File[]) => void) | undefined
  readonly #surface: HTMLElement | undefined
  readonly #container: HTMLElement
  readonly #layer: HTMLElement
  readonly #cleanup = new AbortController()
  readonly #stopWatching: () => void
  readonly #resizing: ResizeObserver
  /** What each visible handle belongs to. */
  readonly #held = new Map<Kind, HTMLElement>()
  #target: DropTarget | undefined
  #children: PlateEditor['children']
  #scrolling: ReturnType<typeof scrollNearEdge> | undefined

  constructor(editor: PlateEditor, layer: HTMLElement, attach?: (files: readonly File[]) => void) {
    this.#editor = editor
    this.#attach = attach
    this.#children = editor.children
    this.#layer = layer
    this.#surface = editor.api.toDOMNode(editor)
    this.#container = layer.closest<HTMLElement>('.note-editor') ?? layer
    const on = <Type extends keyof HTMLElementEventMap>(
      target: HTMLElement,
      type: Type,
      listener: (event: HTMLElementEventMap[Type]) => void,
    ) => target.addEventListener(type, listener, { signal: this.#cleanup.signal, capture: true })

    on(this.#container, 'pointermove', (event) => this.#follow(event))
    on(this.#container, 'pointerleave', (event) => {
      // A finger leaves whenever it is lifted.
      if (event.target === this.#container && !followsCaret.matches()) this.#hideAll()
    })
    on(this.#container, 'dragover', (event) => this.#dragOver(event))
    on(this.#container, 'dragleave', (event) => {
      const { relatedTarget } = event
      if (!(relatedTarget instanceof Node && this.#container.contains(relatedTarget))) this.#aim(undefined)
    })
    on(this.#container, 'dragend', () => this.#end())
    on(this.#container, 'drop', (event) => this.#drop(event))
    for (const handle of layer.querySelectorAll<HTMLElement>('.block-handle')) {
      on(handle, 'pointerdown', (event) => this.#press(event, handle))
      on(handle, 'click', (event) => {
        event.stopPropagation()
        this.#click(handle)
      })
      on(handle, 'dragstart', (event) => this.#dragStart(event, handle))
    }
    this.#stopWatching = watchEditor(editor, () => this.#followCaret())
    // Blocks get their real height only once they come into view. Left where it was, the handle would lengthen the text.
    this.#resizing = new ResizeObserver(() => this.#followCaret())
    if (!this.#surface) return
    on(this.#surface, 'focusin', () => this.#followCaret())
    this.#resizing.observe(this.#surface)
  }

  stop() {
    this.#cleanup.abort()
    this.#stopWatching()
    this.#resizing.disconnect()
    this.#scrolling?.stop()
    // Its handle is gone, and no other event would end the drag.
    if (currentDrag()?.editor === this.#editor) endDrag()
  }

  #follow({ target, clientY, pointerType, buttons }: PointerEvent) {
    if (!this.#surface || pointerType !== 'mouse' || buttons !== 0 || followsCaret.matches() || currentDrag())
      return
    if (target instanceof Node && this.#layer.contains(target)) return
    const around = target instanceof Element ? target : undefined
    this.#placeAround(around, blockAround(this.#surface, target) ?? blockBeside(this.#surface, clientY))
  }

  #placeAround(around: Element | undefined, block: HTMLElement | undefined) {
    this.#place('block', block)
    const row = around?.closest<HTMLElement>('tr')
    const isMerged = row?.closest('table')?.querySelector('[rowspan]:not([rowspan="1"])')
    this.#place('row', row && !isMerged ? row : undefined)
    this.#place('column', around?.closest<HTMLElement>('[data-column]') ?? undefined)
  }

  /** Text that was written moves the blocks away from under the pointer. */
  #followCaret() {
    if (currentDrag()) return
    if (!followsCaret.matches()) {
      if (this.#children !== this.#editor.children) this.#hideAll()
      this.#children = this.#editor.children
      return
    }
    // The block may only be rendered after this change.
    requestAnimationFrame(() => {
      this.#hideAll()
      const [block] = (this.#editor.api.isFocused() && this.#editor.api.block()) || []
      const element = block && this.#editor.api.toDOMNode(block)
      if (this.#surface && element) this.#placeAround(element, blockAround(this.#surface, element))
    })
  }

  #place(kind: Kind, element: HTMLElement | undefined) {
    const handle = this.#handle(kind)
    if (!handle || this.#held.get(kind) === element) return
    if (!element) {
      this.#held.delete(kind)
      handle.hidden = true
      return
    }
    this.#held.set(kind, element)
    handle.hidden = false
    handle.dir = element.matches(':dir(rtl)') ? 'rtl' : 'ltr'
    const { left, top, width, height } = this.#boxOf(element)
    // The circle, dot or number of a list item stands before its box.
    const bullet = element.matches('.quenzo-editor-list') ? 24 : 0
    const isRightToLeft = handle.dir === 'rtl'
    const places = {
      block: { x: isRightToLeft ? left + width + bullet + 1 : left - bullet - 17, y: top + 3 },
      row: { x: this.#startOfRow(element, isRightToLeft) - 8, y: top + height / 2 - 11 },
      column: { x: left + width / 2 - 12, y: top - 10 },
    }
    const { x, y } = places[kind]
    handle.style.translate = `${x}px ${y}px`
  }

  /** The start of a wide table may be scrolled out of view. */
  #startOfRow(row: HTMLElement, isRightToLeft: boolean): number {
    const own = this.#boxOf(row)
    const table = this.#boxOf(row.closest<HTMLElement>('.table-block') ?? row)
    return isRightToLeft
      ? Math.min(own.left + own.width, table.left + table.width)
      : Math.max(own.left, table.left)
  }

  /** The place of an element in the layer, which scrolls with the text. */
  #boxOf(element: HTMLElement | Range) {
    const box = element.getBoundingClientRect()
    const origin = this.#layer.getBoundingClientRect()
    return { left: box.left - origin.left, top: box.top - origin.top, width: box.width, height: box.height }
  }

  #handle = (kind: Kind) => this.#layer.querySelector<HTMLElement>(`.block-handle[data-kind="${kind}"]`)

  #hideAll() {
    for (const kind of [...this.#held.keys()]) this.#place(kind, undefined)
  }

  #kindOf = ({ dataset: { kind } }: HTMLElement): Kind =>
    kind === 'row' || kind === 'column' ? kind : 'block'

  /** Selects what the handle would move. A finger moves it right away: touch screens have no drag and drop. */
  #press(event: PointerEvent, handle: HTMLElement) {
    const kind = this.#kindOf(handle)
    const element = this.#held.get(kind)
    const path = element && entryOf(this.#editor, element)?.[1]
    if (!element || !path || event.shiftKey) return
    if (kind === 'block') {
      const paths = pressedBlocks(this.#editor, path)
      selectBlocks(
        this.#editor,
        paths.map((at) => String(this.#editor.api.node(at)?.[0].id)),
      )
    }
    handle.draggable = event.pointerType === 'mouse'
    if (event.pointerType !== 'mouse') this.#dragByTouch(event, handle, kind, path)
  }

  #click(handle: HTMLElement) {
    const kind = this.#kindOf(handle)
    const row = kind === 'row' ? this.#held.get(kind) : undefined
    const path = row && entryOf(this.#editor, row)?.[1]
    // Selected while it is dragged, its toolbar would cover the rows where it can be dropped.
    if (path) {
      this.#editor.tf.select(path)
      // The handle has taken the focus, and toolbar and keys act only in the text.
      focusNow(this.#editor)
    } else focusBlockSelection(this.#editor)
  }

  #pathsToDrag = (kind: Kind, path: Path): Path[] =>
    kind === 'block' ? selectedBlocks(this.#editor).map(([, at]) => at) : [path]

  #dragStart(event: DragEvent, handle: HTMLElement) {
    const kind = this.#kindOf(handle)
    const element = this.#held.get(kind)
    const entry = element && entryOf(this.#editor, element)
    if (!element || !entry || !event.dataTransfer) return event.preventDefault()
    event.stopPropagation()
    const paths = this.#pathsToDrag(kind, entry[1])
    event.dataTransfer.clearData()
    event.dataTransfer.setData(blockDataType, String(entry[0].id ?? ''))
    event.dataTransfer.effectAllowed = 'move'
    const elements = paths.flatMap((at) => {
      const node = this.#editor.api.node(at)?.[0]
      return (node && this.#editor.api.toDOMNode(node)) ?? []
    })
    showPreview(this.#editor, event, elements, element)
    startDrag(this.#editor, kind, paths)
  }

  #dragOver(event: DragEvent) {
    const drag = currentDrag()
    if (!drag) {
      // Beside the text, files are attached to the note.
      const isOnBlock = this.#surface && blockAround(this.#surface, event.target)
      if (event.dataTransfer?.types.includes('Files')) this.#aimAt(undefined, isOnBlock ? event : undefined)
      else this.#showCaret(isOnBlock ? event : undefined)
      return
    }
    event.preventDefault()
    event.stopPropagation()
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'move'
    this.#aimAt(drag, event)
  }

  #aimAt(drag: Drag | undefined, event?: DropPoint) {
    if (!event) return this.#aim(undefined)
    this.#scrolling ??= scrollNearEdge(this.#container)
    this.#scrolling.move(event.clientY)
    this.#aim(dropTargetAt(this.#editor, drag, event))
  }

  /** Shows where dragged text would land. */
  #showCaret(event?: DragEvent) {
    const caret = this.#layer.querySelector<HTMLElement>('.drop-caret')
    if (!caret) return
    const point = event && this.#editor.api.findEventRange(event)
    const range = point && this.#editor.api.toDOMRange(point)
    caret.hidden = !range
    if (!range) return
    const { left, top, height } = this.#boxOf(range)
    caret.style.translate = `${left}px ${top}px`
    caret.style.height = `${height}px`
  }

  /** Shows the line in the gap. */
  #aim(target: DropTarget | undefined) {
    this.#showCaret()
    this.#target = target
    const line = this.#layer.querySelector<HTMLElement>('.drop-line')
    if (!line) return
    line.hidden = !target
    if (!target) return
    const { left, top, width, height } = this.#boxOf(target.element)
    const isColumn = currentDrag()?.kind === 'column'
    const isBehind = target.side === 'after'
    const isRightOf = isBehind !== target.element.matches(':dir(rtl)')
    line.dataset.kind = isColumn ? 'column' : 'row'
    line.style.translate = isColumn
      ? `${left + (isRightOf ? width + 10 : -14)}px ${top}px`
      : `${left}px ${top + (isBehind ? height : -2)}px`
    line.style.width = isColumn ? '' : `${width}px`
    line.style.height = isColumn ? `${height}px` : ''
  }

  #drop(event: DragEvent) {
    this.#showCaret()
    const { dataTransfer } = event
    if (!currentDrag() && !(this.#target && dataTransfer?.files.length)) return
    event.preventDefault()
    event.stopPropagation()
    if (currentDrag()) return this.#finish()
    if (this.#target && dataTransfer) {
      const gap = this.#editor.api.pathRef(gapOf(this.#editor, this.#target))
      takeDroppedFiles(dataTransfer, (files) => {
        const at = gap.unref()
        if (at && files.length > 0) insertMedia(this.#editor, files, at, this.#attach)
      })
    }
    this.#end()
  }

  #finish() {
    const drag = currentDrag()
    const target = this.#target
    if (drag && target) drop(this.#editor, drag, target)
    const isBlock = drag?.kind === 'block'
    this.#end()
    if (!isBlock) return
    if (selectedIds(this.#editor).size > 0) focusBlockSelection(this.#editor)
    else focusNow(this.#editor)
  }

  #end() {
    endDrag()
    this.#scrolling?.stop()
    this.#scrolling = undefined
    this.#aim(undefined)
    this.#hideAll()
  }

  #dragByTouch(press: PointerEvent, handle: HTMLElement, kind: Kind, path: Path) {
    press.preventDefault()
    followPointer(handle, press, {
      onMove: ({ clientX, clientY }) => {
        if (!currentDrag()) {
          if (Math.hypot(clientX - press.clientX, clientY - press.clientY) < 6) return
          startDrag(this.#editor, kind, this.#pathsToDrag(kind, path))
        }
        const drag = currentDrag()
        if (drag) this.#aimAt(drag, { clientX, clientY, target: document.elementFromPoint(clientX, clientY) })
      },
      onEnd: () => {
        if (currentDrag()) this.#finish()
      },
      onCancel: () => this.#end(),
    })
  }
}

/**
 * What a handle moves: the selected blocks, or those that the selected text covers, if its own is among them, or else its
 * own. Nested items and the content of toggles move along.
 */
function pressedBlocks(editor: SlateEditor, pressed: Path): Path[] {
  const selected = selectedBlocks(editor).map(([, path]) => path)
  const paths = selected.length > 0 ? selected : coveredBlocks(editor)
  const isAmong = paths.some((path) => PathApi.equals(path, pressed))
  return withHeldBlocks(editor, isAmong ? paths : [pressed])
}

/** The blocks of the note that the selected text covers. */
function coveredBlocks(editor: SlateEditor): Path[] {
  syncSelection(editor)
  if (!editor.selection || editor.api.isCollapsed()) return []
  const [start, end] = editor.api.edges(editor.selection) ?? []
  const [first = 0] = start?.path ?? []
  const [last = first] = end?.path ?? []
  return Array.from({ length: last - first + 1 }, (_, more) => [first + more])
}
