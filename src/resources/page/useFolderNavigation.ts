import { useLocation, useSearchParams } from 'react-router'
import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { folderCrumbs, folderIdForPath } from './folderPaths.ts'

/** The open folder. It is part of the address, so that the back button leads out of it and links can open it. */
export function useFolderNavigation(folders: readonly ResourceFolder[]) {
  const visit = useVisit()
  const navigate = usePageNavigate()
  const [parameters] = useSearchParams()
  const currentPath = parameters.get('folder') ?? ''

  function goToPath(path: string) {
    const next = new URLSearchParams(parameters)
    if (path) next.set('folder', path)
    else next.delete('folder')
    // The search of the first visit has ended: reloading the page must not hide the files of this folder.
    next.delete('query')
    const search = next.size > 0 ? `?${next}` : ''
    void navigate(`/resources${search}`, { state: { visit } })
  }
  return {
    currentPath,
    currentFolderId: folderIdForPath(folders, currentPath),
    crumbs: folderCrumbs(folders, currentPath),
    goToPath,
    goToRoot: () => goToPath(''),
  }
}

/** Stays the same while people go from folder to folder. A link to the page, such as a search hit, begins a new visit. */
export function useVisit(): string {
  const { key, state } = useLocation()
  const visit: unknown = state?.visit
  return typeof visit === 'string' ? visit : key
}
