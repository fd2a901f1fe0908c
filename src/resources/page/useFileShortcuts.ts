import { useState } from 'react'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { shortcutOf, usePageKeys } from '../browser/usePageKeys.ts'
import { canMoveFolder } from './folderPaths.ts'
import type { Resources } from './useResources.ts'

type Cut = { fileIds: string[]; from: string | null } | { folder: ResourceFolder }

interface ShortcutOptions {
  resources: Pick<Resources, 'currentPath' | 'currentFolderId' | 'folders' | 'items' | 'hasFolders'>
  selectedItems: readonly Attachment[]
  onMoveAttachments: (ids: string[], folderPath: string, from: string | null) => void
  onMoveFolder: (folder: ResourceFolder, newParentPath: string) => void
  onSelectAll: () => void
  onRename: (chosen: Chosen) => void
  onDelete: (chosen: Chosen) => void
}

/** What a shortcut applies to. */
export type Chosen = { folder: ResourceFolder } | { folder?: undefined; files: readonly Attachment[] }

const nothing: ReadonlySet<string> = new Set()

/** Ctrl+X and Ctrl+V move files and folders, Ctrl+A selects all files, F2 renames, and Delete deletes. */
export function useFileShortcuts({ resources, selectedItems, ...commands }: ShortcutOptions) {
  const { currentPath, currentFolderId, folders, items, hasFolders } = resources
  const [cut, setCut] = useState<Cut>()

  /** The selected files, as the bar below names them, else the focused folder or file. */
  function findChosen(): Chosen | undefined {
    if (selectedItems.length > 0) return { files: selectedItems }
    const key = document.activeElement?.closest<HTMLElement>('[data-finder-item]')?.dataset.key
    const folder = folders.find((other) => key === (other.optimisticKey ?? other.id))
    if (folder) return { folder }
    const files = items.filter(({ id }) => id === key)
    return files.length > 0 ? { files } : undefined
  }
  function cutChosen() {
    const chosen = findChosen()
    setCut(
      chosen &&
        (chosen.folder ? chosen : { fileIds: chosen.files.map(({ id }) => id), from: currentFolderId }),
    )
  }
  function paste(moved: Cut) {
    setCut(undefined)
    if ('fileIds' in moved) commands.onMoveAttachments(moved.fileIds, currentPath, moved.from)
    else if (canMoveFolder(moved.folder.path, currentPath)) commands.onMoveFolder(moved.folder, currentPath)
  }

  usePageKeys((event) => {
    const shortcut = shortcutOf(event)
    const chosen = findChosen()
    if (shortcut === 'mod+a') commands.onSelectAll()
    else if (shortcut === 'F2' && chosen) commands.onRename(chosen)
    else if (shortcut === 'Delete' && chosen) commands.onDelete(chosen)
    else if (shortcut === 'mod+x' && hasFolders) cutChosen()
    else if (shortcut === 'mod+v' && hasFolders && cut) paste(cut)
    else return false
    return true
  })

  const cutIds = !cut ? nothing : new Set('fileIds' in cut ? cut.fileIds : [cut.folder.id])
  return { cutIds, cancelCut: () => setCut(undefined) }
}
