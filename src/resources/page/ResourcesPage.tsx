import './resources.css'
import { useEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { DroppedFile } from '../../attachments/uploads/readDroppedFiles.ts'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { announceChange } from '../browser/announceChange.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { useResourceCache } from '../data/useResourceChange.ts'
import { childFolders, folderIdForPath, newFolderName } from './folderPaths.ts'
import { ResourceBrowser } from './ResourceBrowser.tsx'
import { ResourcesToolbar } from './ResourcesToolbar.tsx'
import { useVisit } from './useFolderNavigation.ts'
import { useFolderUpload } from './useFolderUpload.ts'
import { type ResourceFilter, useResources } from './useResources.ts'

/** The user's files and folders. A search hit remounts the page: the current filter or search could hide it. */
export const ResourcesPage = () => <ResourcesVisit key={useVisit()} />

function ResourcesVisit() {
  const [parameters] = useSearchParams()
  const [searchText, setSearchText] = useState(() => parameters.get('query') ?? '')
  const [filter, setFilter] = useState<ResourceFilter>('all')
  const { t } = useTranslation()
  const resources = useResources(filter, searchText)
  const { allFolders, hasFolders, isFolderGone, isLoading, goToPath } = resources
  // In place of a folder that no longer exists, the root takes what is new.
  const currentPath = isFolderGone ? '' : resources.currentPath
  // This page has no feed, which would signal the first screen.
  useEffect(() => {
    if (!isLoading) markFirstScreenShown()
  }, [isLoading])

  // Ends the search, which would hide the folder's content.
  function openPath(path: string) {
    setSearchText('')
    goToPath(path)
  }

  const { uploadInto, isUploading } = useFolderUpload()
  function upload(files: DroppedFile[], folderPath = currentPath) {
    if (isFolderGone) goToPath(currentPath)
    const path = hasFolders ? folderPath : ''
    void uploadInto({ id: folderIdForPath(allFolders, path), path }, files)
  }
  const picker = useRef<HTMLInputElement>(null)
  const pickFiles = () => picker.current?.click()

  const cache = useResourceCache()
  const [renamingFolderId, setRenamingFolderId] = useState<string>()
  const { mutateAsync: createFolder } = useCreateFolder()
  function addFolder() {
    const optimisticId = newOptimisticId()
    setRenamingFolderId(optimisticId)
    if (isFolderGone) goToPath(currentPath)
    setSearchText('')
    const name = newFolderName(t('untitled-folder'), childFolders(allFolders, currentPath))
    void announceChange(createFolder({ name, parentPath: currentPath, optimisticId }), 'create-successfully')
  }

  return (
    <ScrollArea className="h-full" fixMobileTopBar onBottom={resources.loadMore}>
      <div className="resources">
        <ResourcesToolbar
          searchText={searchText}
          onSearch={setSearchText}
          filter={filter}
          onFilterChange={setFilter}
          onNewFolder={addFolder}
          onUpload={pickFiles}
          isUploading={isUploading}
        />
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          onChange={({ currentTarget }) => {
            upload(Array.from(currentTarget.files ?? [], (file) => ({ file, folder: '' })))
            // Otherwise choosing the same file again would fire no event.
            currentTarget.value = ''
          }}
        />
        {/* Remounts with the filter, which clears the selection. */}
        <ResourceBrowser
          key={filter}
          resources={resources}
          onOpenPath={openPath}
          // A folder that was created before the others had loaded is only known by the service's id.
          renamingFolderId={renamingFolderId && cache.viewId(renamingFolderId)}
          onRenameFolder={setRenamingFolderId}
          onNewFolder={addFolder}
          onPickFiles={pickFiles}
          onUpload={upload}
        />
      </div>
    </ScrollArea>
  )
}
