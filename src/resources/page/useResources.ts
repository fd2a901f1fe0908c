import { useMemo, useState } from 'react'
import type { Attachment } from '../../contracts/files/resource.ts'
import { matchesSearch } from '../../contracts/searchable.ts'
import { useDebouncedValue } from '../../ui/useDebouncedValue.ts'
import { useResourceFolders } from '../data/resourceFolders.ts'
import {
  furtherPages,
  loadAllAttachments,
  loadedAttachments,
  useAttachmentList,
} from '../data/useAttachmentList.ts'
import { childFolders } from './folderPaths.ts'
import { useFolderNavigation } from './useFolderNavigation.ts'

/** "all" shows one folder and its subfolders. The others show files of all folders. */
export type ResourceFilter = 'all' | 'unfiled' | 'with-note'

export type Resources = ReturnType<typeof useResources>

/** Milliseconds after the last letter. */
const searchDelay = 300

/** The files and folders to show. A search filters the loaded ones at once, and queries the service after a pause. */
export function useResources(filter: ResourceFilter, searchText: string) {
  const tree = useResourceFolders()
  const allFolders = tree.data ?? []
  const navigation = useFolderNavigation(allFolders)
  const { currentPath, currentFolderId } = navigation
  const hasFolders = filter === 'all'
  const isInFolder = currentPath !== '' && currentFolderId !== null
  const isFolderGone = hasFolders && currentPath !== '' && tree.data !== undefined && !isInFolder

  const typedText = useDebouncedValue(searchText, searchDelay)
  const isSearch = searchText.trim() !== ''
  const query = isSearch ? typedText : ''
  const list = useAttachmentList({
    query,
    ...(hasFolders ? { folderId: currentFolderId } : { filter }),
    // Without the folder's id, the root's files would be shown under its name.
    enabled: !hasFolders || currentPath === '' || isInFolder,
  })
  const loaded = useMemo(() => list.data && loadedAttachments(list.data), [list.data])
  const last = useLastOf(hasFolders ? `folder ${currentPath}` : filter, loaded)
  const files = isFolderGone ? undefined : last
  const items = useMemo(
    () => (isSearch ? files?.filter(({ name }) => matchesSearch(name, searchText)) : files) ?? [],
    [files, isSearch, searchText],
  )
  const folders = useMemo(
    () =>
      hasFolders
        ? childFolders(tree.data ?? [], currentPath).filter(({ name }) => matchesSearch(name, searchText))
        : [],
    [hasFolders, tree.data, currentPath, searchText],
  )

  const needed = hasFolders ? [list, tree] : [list]
  const isEmpty = items.length === 0 && folders.length === 0
  const isLoading =
    list.isLoading ||
    (hasFolders && tree.isLoading) ||
    (isSearch && query !== searchText) ||
    // All that have loaded may have been deleted at once, and others follow.
    (isEmpty && list.hasNextPage)
  return {
    ...navigation,
    allFolders,
    hasFolders,
    items,
    folders,
    isMissing: needed.some(({ isLoadingError }) => isLoadingError),
    isLoading,
    isEmpty,
    /** Nobody has a folder with this path any more. */
    isFolderGone,
    isSearch,
    isRetrying: list.isFetching || tree.isFetching,
    retry: () => void Promise.all(needed.map((query) => query.isLoadingError && query.refetch())),
    ...furtherPages(list),
    /** The items with those that have not loaded yet. */
    async loadAll(): Promise<Attachment[]> {
      const all = await loadAllAttachments(list)
      return isSearch ? all.filter(({ name }) => matchesSearch(name, searchText)) : all
    },
  }
}

/** Keeps the last files of a place while new ones load: a search must not empty the page meanwhile. */
function useLastOf(place: string, files: Attachment[] | undefined): Attachment[] | undefined {
  const [last, setLast] = useState({ place, files })
  if (files && (files !== last.files || place !== last.place)) setLast({ place, files })
  return files ?? (last.place === place ? last.files : undefined)
}
