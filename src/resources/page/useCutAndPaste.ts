import { useEffect, useEffectEvent, useState } from 'react'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'
import { canMoveFolder } from './folderPaths.ts'
import type { Resources } from './useResources.ts'

type Cut = { fileIds: string[] } | { folder: ResourceFolder }

interface CutOptions {
  resources: Pick<Resources, 'currentPath' | 'folders' | 'items' | 'hasFolders'>
  selectedItems: readonly Attachment[]
  onMoveAttachments: (ids: string[], folderPath: string) => void
  onMoveFolder: (id: string, newParentPath: string) => void
}

const nothing: ReadonlySet<string> = new Set()

/** Moves files and folders with Ctrl+X and Ctrl+V. */
export function useCutAndPaste({ resources, selectedItems, onMoveAttachments, onMoveFolder }: CutOptions) {
  const { currentPath, folders, items, hasFolders } = resources
  const [cut, setCut] = useState<Cut>()

  /** The focused folder, else the selected files, else the focused file. */
  function whatToCut(): Cut | undefined {
    const key = document.activeElement?.closest<HTMLElement>('[data-finder-item]')?.dataset.key
    const folder = folders.find((other) => key === (other.optimisticKey ?? other.id))
    if (folder) return { folder }
    const files = selectedItems.length > 0 ? selectedItems : items.filter(({ id }) => id === key)
    return files.length > 0 ? { fileIds: files.map(({ id }) => id) } : undefined
  }
  function paste() {
    if (!cut) return
    setCut(undefined)
    if ('fileIds' in cut) onMoveAttachments(cut.fileIds, currentPath)
    else if (canMoveFolder(cut.folder.path, currentPath)) onMoveFolder(cut.folder.id, currentPath)
  }

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, shiftKey, altKey, target } = event
    if (!hasFolders || !(ctrlKey || metaKey) || shiftKey || altKey || !overlayBackManager.isForPage) return
    // In text fields, the shortcuts apply to text.
    if (target instanceof Element && target.closest('input, textarea, [contenteditable="true"]')) return
    if (key.toLowerCase() === 'x') setCut(whatToCut())
    else if (key.toLowerCase() === 'v' && cut) paste()
    else return
    event.preventDefault()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => onKeyDown(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])

  const cutIds = !cut ? nothing : new Set('fileIds' in cut ? cut.fileIds : [cut.folder.id])
  return { cutIds, cancelCut: () => setCut(undefined) }
}
