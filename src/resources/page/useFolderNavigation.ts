import { useLocation, useSearchParams } from 'react-router'
import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { folderCrumbs, folderIdForPath } from './folderPaths.ts'

/** The open folder, which is part of the URL for links and the Back button. */
export function useFolderNavigation(folders: readonly ResourceFolder[]) {
  const visit = useVisit()
  const navigate = usePageNavigate()
  const [parameters] = useSearchParams()
  const { state } = useLocation()
  const addressedPath = parameters.get('folder') ?? ''
  // The folder may have been renamed since, and Back leads to its old path.
  const opened = addressedPath && folders.find((folder) => isSameFolder(folder, state?.folderId))
  const currentPath = opened ? opened.path : addressedPath

  function goToPath(path: string) {
    const next = new URLSearchParams(parameters)
    if (path) next.set('folder', path)
    else next.delete('folder')
    // The initial search has ended: after a reload, it would hide the files of this folder.
    next.delete('query')
    const search = next.size > 0 ? `?${next}` : ''
    void navigate(`/resources${search}`, { state: { visit, folderId: folderIdForPath(folders, path) } })
  }
  return {
    currentPath,
    currentFolderId: folderIdForPath(folders, currentPath),
    crumbs: folderCrumbs(folders, currentPath),
    goToPath,
    goToRoot: () => goToPath(''),
  }
}

const isSameFolder = ({ id, optimisticKey }: ResourceFolder, openedId: unknown) =>
  openedId === id || (optimisticKey !== undefined && openedId === optimisticKey)

/** Stays the same while navigating between folders. Changes when a link opens the page, such as a search hit. */
export function useVisit(): string {
  const { key, state } = useLocation()
  const visit: unknown = state?.visit
  return typeof visit === 'string' ? visit : key
}
