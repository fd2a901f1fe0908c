import { type KeyboardEvent, type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import {
  doubleTapDistance,
  doubleTapTime,
  type Point,
  type PressRules,
  trackPress,
} from '../../ui/gestures/trackPress.ts'
import type { Entry } from './FinderEntry.tsx'
import type { FinderInteraction, FolderInteraction } from './interactions.ts'
import { menuPointOf } from './menuPointOf.ts'

const rules: PressRules = { distance: 6, rest: 250, tolerance: 8 }

interface EntryEventOptions {
  interaction: FinderInteraction
  folderInteraction?: FolderInteraction
  moveFocus: (event: KeyboardEvent) => boolean
}

/** Event delegation for all entries of a view: thousands of files need no handlers of their own. */
export function useEntryEvents(
  entries: readonly Entry[],
  { interaction, folderInteraction, moveFocus }: EntryEventOptions,
) {
  const isTouch = useRef(false)
  const stopPress = useRef<() => void>(undefined)
  useEffect(() => () => stopPress.current?.(), [])

  const entryOf = ({ target }: { target: EventTarget }): Entry | undefined => {
    if (!(target instanceof Element)) return undefined
    const key = target.closest<HTMLElement>('[data-finder-item]')?.dataset.key
    return entries.find((entry) => entry.key === key)
  }

  function open({ file, folder }: Entry) {
    if (file) interaction.onItemDoubleClick(file)
    else folderInteraction?.onOpen(folder)
  }
  function openMenu({ file, folder }: Entry, at: Point) {
    if (file) interaction.onItemContextMenu(file, at)
    else folderInteraction?.onContextMenu(folder, at)
  }

  return {
    onPointerDown(event: PointerEvent) {
      isTouch.current = event.pointerType === 'touch'
      const entry = entryOf(event)
      const { drag } = interaction
      if (!entry || isControl(event) || event.button !== 0 || !event.isPrimary) return
      if (!drag && !isTouch.current) return
      const { file, folder } = entry
      const record = file
        ? ({ kind: 'att', id: file.id } as const)
        : ({ kind: 'folder', id: folder.id, path: folder.path } as const)
      const { clientX: x, clientY: y } = event
      stopPress.current?.()
      stopPress.current = trackPress(
        event.nativeEvent,
        {
          onStart: () => drag?.onDragStart(record, { x, y }),
          onMove: drag?.onDragMove,
          onEnd(end, point) {
            if (end === 'drag') drag?.onDragEnd()
            else drag?.onDragCancel()
            if (end === 'rest') openMenu(entry, point)
          },
        },
        rules,
      )
    },

    onClick(event: MouseEvent) {
      const entry = entryOf(event)
      if (!entry) return
      if (entry.file && event.target instanceof Element) {
        const action = event.target.closest<HTMLElement>('[data-trash-action]')?.dataset.trashAction
        if (action === 'restore') interaction.onRestoreOne?.(entry.file)
        if (action === 'purge') interaction.onPurgeOne?.(entry.file)
      }
      if (isControl(event)) return
      // Touch has no modifier keys: a tap opens, and while files are selected it adds to them.
      if (isTouch.current) {
        if (isSecondTap(event)) return
        if (entry.file && interaction.isSelecting)
          interaction.onItemClick(entry.file, { ctrlKey: true, metaKey: false, shiftKey: false })
        else open(entry)
      } else if (entry.file) interaction.onItemClick(entry.file, event)
    },

    onDoubleClick(event: MouseEvent) {
      const entry = entryOf(event)
      if (entry && !isTouch.current && !isControl(event)) open(entry)
    },

    onContextMenu(event: MouseEvent) {
      const entry = entryOf(event)
      if (!entry) return
      event.preventDefault()
      event.stopPropagation()
      const at = menuPointOf(event)
      if (at) openMenu(entry, at)
    },

    onKeyDown(event: KeyboardEvent) {
      const entry = entryOf(event)
      if (!entry || isControl(event) || isForInputMethod(event.nativeEvent)) return
      if (event.key === 'Enter') open(entry)
      else if (event.key === ' ') {
        if (entry.file)
          interaction.onItemClick(entry.file, { ctrlKey: true, metaKey: false, shiftKey: event.shiftKey })
      } else if (!moveFocus(event)) return
      event.preventDefault()
    },
  }
}

/** Whether the event is for a control inside an entry, such as its name field. */
const isControl = ({ target }: { target: EventTarget }) =>
  target instanceof Element && target.closest('[data-marquee-ignore], a, button, input') !== null

/** Not component state: the first tap may have opened a folder, which mounts another view. */
let lastTap = { at: 0, x: 0, y: 0 }

function isSecondTap({ timeStamp: at, clientX: x, clientY: y }: MouseEvent): boolean {
  const isSecond =
    at - lastTap.at < doubleTapTime && Math.hypot(x - lastTap.x, y - lastTap.y) < doubleTapDistance
  // A third tap counts as the first of a new double tap.
  lastTap = { at: isSecond ? 0 : at, x, y }
  return isSecond
}
