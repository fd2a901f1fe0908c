import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import type { Point } from '../../ui/gestures/trackPress.ts'
import type { ItemDrag } from './dragRecords.ts'
import type { ClickModifiers } from './useFinderSelection.ts'

export interface FinderInteraction {
  isSelected: (id: string) => boolean
  /** Whether any listed file is selected. */
  isSelecting: boolean
  onItemClick: (item: Attachment, modifiers: ClickModifiers) => void
  onItemDoubleClick: (item: Attachment) => void
  onItemContextMenu: (item: Attachment, at: Point) => void
  /** The file whose name is being edited. */
  renamingId?: string
  onRenameSubmit?: (id: string, name: string) => void
  onRenameCancel?: () => void
  /** Makes files and folders draggable. */
  drag?: ItemDrag
  /** Files and folders that were cut and wait to be pasted. */
  cutIds?: ReadonlySet<string>
  /** Shows the files of the trash, with buttons to restore and purge each. */
  trashed?: boolean
  onRestoreOne?: (item: Attachment) => void
  onPurgeOne?: (item: Attachment) => void
}

export interface FolderInteraction {
  /** A new folder can be named before the service has created it: this may be its `optimisticKey`. */
  renamingId?: string
  onOpen: (folder: ResourceFolder) => void
  onContextMenu: (folder: ResourceFolder, at: Point) => void
  onRenameSubmit: (id: string, name: string) => void
  onRenameCancel: () => void
}
