import { useCallback, useEffect, useRef, useState } from 'react'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { edgeSpeed } from '../../ui/gestures/edgeSpeed.ts'
import type { Point } from '../../ui/gestures/trackPress.ts'
import { type ActiveDrag, type DragRecord, dropPathAt, type ItemDrag } from '../browser/dragRecords.ts'
import { fileBaseName } from '../data/attachmentFile.ts'
import { canMoveFolder } from './folderPaths.ts'

interface DragOptions {
  /** Files and folders can only be dragged where folders are shown. */
  enabled: boolean
  selectedItems: readonly Attachment[]
  items: readonly Attachment[]
  folders: readonly ResourceFolder[]
  onMoveAttachments: (ids: string[], folderPath: string) => void
  onMoveFolder: (folder: { id: string; path: string }, newParentPath: string) => void
}

interface Drag {
  record: DragRecord
  active: ActiveDrag
  targetPath?: string
}

/** Moves files and folders that are dropped on a folder or its breadcrumb. */
export function useResourceDragAndDrop(options: DragOptions) {
  const { enabled, selectedItems, items, folders, onMoveAttachments, onMoveFolder } = options
  const [drag, setDrag] = useState<Drag>()
  // Ref: the handlers of a press belong to the render in which it started.
  const dragged = useRef<DragRecord>(undefined)
  const point = useRef<Point>({ x: 0, y: 0 })
  const overlay = useRef<HTMLElement>(null)

  const overlayRef = useCallback((element: HTMLElement | null) => {
    overlay.current = element
    placeAt(element, point.current)
  }, [])

  const isDragging = drag !== undefined
  useEffect(() => {
    if (!isDragging) return
    // Every frame, not only on pointer moves: the list may scroll below the pointer.
    let frame = requestAnimationFrame(function follow() {
      scrollAtEdge(point.current)
      const targetPath = dropPathAt(point.current)
      setDrag((current) =>
        current?.targetPath === targetPath ? current : current && { ...current, targetPath },
      )
      frame = requestAnimationFrame(follow)
    })
    return () => cancelAnimationFrame(frame)
  }, [isDragging])

  function drop(record: DragRecord) {
    const path = dropPathAt(point.current)
    if (path === undefined) return
    if (record.kind === 'folder') {
      if (canMoveFolder(record.path, path)) onMoveFolder(record, path)
    } else onMoveAttachments(movedIds(record.id, selectedItems), path)
  }

  function end() {
    dragged.current = undefined
    setDrag(undefined)
  }

  const itemDrag: ItemDrag = {
    draggedId: drag?.record.id,
    targetPath: drag?.targetPath,
    onDragStart(record, at) {
      point.current = at
      const active = activeDrag(record, { items, folders, selectedItems })
      if (!active) return
      dragged.current = record
      setDrag({ record, active })
    },
    onDragMove(at) {
      point.current = at
      placeAt(overlay.current, at)
    },
    onDragEnd() {
      if (dragged.current) drop(dragged.current)
      end()
    },
    onDragCancel: end,
  }
  return { drag: enabled ? itemDrag : undefined, activeDrag: drag?.active, overlayRef }
}

/** Sets the style directly: rendering on every pointer move would be too slow. */
function placeAt(overlay: HTMLElement | null, { x, y }: Point) {
  overlay?.style.setProperty('--x', `${x}px`)
  overlay?.style.setProperty('--y', `${y}px`)
}

/** Dragging a selected file moves the whole selection, except files hidden by a search. */
const movedIds = (id: string, selectedItems: readonly Pick<Attachment, 'id'>[]): string[] =>
  selectedItems.some((item) => item.id === id) ? selectedItems.map((item) => item.id) : [id]

function activeDrag(
  record: DragRecord,
  { items, folders, selectedItems }: Pick<DragOptions, 'items' | 'folders' | 'selectedItems'>,
): ActiveDrag | undefined {
  if (record.kind === 'folder') {
    return { kind: 'folder', label: folders.find(({ id }) => id === record.id)?.name ?? '' }
  }
  const item = items.find(({ id }) => id === record.id)
  if (!item) return undefined
  return { kind: 'att', label: fileBaseName(item.name), count: movedIds(item.id, selectedItems).length, item }
}

const edge = { zone: 56, topSpeed: 14 }

function scrollAtEdge({ x, y }: Point) {
  const area = document.elementFromPoint(x, y)?.closest('.scroll-area')
  if (!area) return
  const speed = edgeSpeed(y, area.getBoundingClientRect(), edge)
  if (speed !== 0) area.scrollBy({ top: speed, behavior: 'instant' })
}
