import type { Attachment } from '../../contracts/files/resource.ts'
import type { Point } from '../../ui/gestures/trackPress.ts'

/** What is being dragged. */
export type DragRecord = { kind: 'att'; id: string } | { kind: 'folder'; id: string; path: string }

/** What the preview under the pointer shows. */
export type ActiveDrag =
  { kind: 'att'; label: string; count: number; item: Attachment } | { kind: 'folder'; label: string }

/** State and handlers of dragging, for views and drop targets. */
export interface ItemDrag {
  /** The id of the file or folder under the pointer when the drag began. */
  draggedId?: string
  /** The path of the folder that the pointer is over. */
  targetPath?: string
  onDragStart: (record: DragRecord, at: Point) => void
  onDragMove: (at: Point) => void
  onDragEnd: () => void
  onDragCancel: () => void
}

/** Marks an element as the place of a folder, where files can be dropped. The root is the empty path. */
export const dropTarget = (path: string, drag: ItemDrag | undefined) => ({
  'data-drop-path': path,
  'data-drop-over': drag?.targetPath === path || undefined,
})

export const dropPathAt = ({ x, y }: Point): string | undefined =>
  document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-drop-path]')?.dataset.dropPath
