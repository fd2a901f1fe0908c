import './resources.css'
import { useEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { announceChange } from '../browser/announceChange.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { useUploadAttachments } from '../data/useUploadAttachments.ts'
import { childFolders, newFolderName } from './folderPaths.ts'
import { ResourceBrowser } from './ResourceBrowser.tsx'
import { ResourcesToolbar } from './ResourcesToolbar.tsx'
import { useVisit } from './useFolderNavigation.ts'
import { type ResourceFilter, useResources } from './useResources.ts'

/** The user's files in their folders. A search hit starts the page afresh, or it could be hidden by what is open. */
export const ResourcesPage = () => <ResourcesVisit key={useVisit()} />

function ResourcesVisit() {
  const [parameters] = useSearchParams()
  const [searchText, setSearchText] = useState(() => parameters.get('query') ?? '')
  const [filter, setFilter] = useState<ResourceFilter>('all')
  const resources = useResources(filter, searchText)
  const { allFolders, currentPath, currentFolderId, hasFolders, isLoading, goToPath } = resources
  // What waits for the first notes would wait in vain.
  useEffect(() => {
    if (!isLoading) markFirstScreenShown()
  }, [isLoading])

  // A search ends where it would hide what people want to see next: the content of a folder, or a new one.
  function openPath(path: string) {
    setSearchText('')
    goToPath(path)
  }

  const { upload, isUploading } = useUploadAttachments()
  const uploadHere = (files: File[]) => void upload(files, hasFolders ? currentFolderId : null)
  const picker = useRef<HTMLInputElement>(null)
  const pickFiles = () => picker.current?.click()

  const [renamingFolderId, setRenamingFolderId] = useState<string>()
  const { mutateAsync: createFolder } = useCreateFolder()
  function addFolder() {
    const optimisticId = newOptimisticId()
    setRenamingFolderId(optimisticId)
    setSearchText('')
    const name = newFolderName(childFolders(allFolders, currentPath))
    void announceChange(createFolder({ name, parentPath: currentPath, optimisticId }), 'new-folder')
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
            uploadHere([...(currentTarget.files ?? [])])
            // The same file can be chosen again.
            currentTarget.value = ''
          }}
        />
        {/* A selection ends with its filter. */}
        <ResourceBrowser
          key={filter}
          resources={resources}
          onOpenPath={openPath}
          renamingFolderId={renamingFolderId}
          onRenameFolder={setRenamingFolderId}
          onNewFolder={addFolder}
          onPickFiles={pickFiles}
          onUpload={uploadHere}
        />
      </div>
    </ScrollArea>
  )
}
