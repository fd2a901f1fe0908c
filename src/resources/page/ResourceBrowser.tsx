import { useState } from 'react'
import type { DroppedFile } from '../../attachments/uploads/readDroppedFiles.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import { FinderDragOverlay } from '../browser/FinderDragOverlay.tsx'
import { FinderEmptyState } from '../browser/FinderEmptyState.tsx'
import { FinderEnd } from '../browser/FinderEnd.tsx'
import { FinderFailure } from '../browser/FinderFailure.tsx'
import { FinderInfoSheet } from '../browser/FinderInfoSheet.tsx'
import { type FileMenuState, FinderItemMenu } from '../browser/FinderItemMenu.tsx'
import { FinderSelectionBar } from '../browser/FinderSelectionBar.tsx'
import { FinderSurface } from '../browser/FinderSurface.tsx'
import { FinderViewSwitch } from '../browser/FinderViewSwitch.tsx'
import { FinderGrid, FinderList } from '../browser/finderViews.tsx'
import type { FinderInteraction, FolderInteraction } from '../browser/interactions.ts'
import { selectAll } from '../browser/selectAll.ts'
import { useFileViewer } from '../browser/useFileViewer.tsx'
import { useFinderEscape } from '../browser/useFinderEscape.ts'
import { useFinderSelection } from '../browser/useFinderSelection.ts'
import { useResourceViewMode } from '../browser/useResourceViewMode.ts'
import { downloadAttachment, withEnding } from '../data/attachmentFile.ts'
import { FolderContextMenu, type FolderMenuState } from './FolderContextMenu.tsx'
import { openFileShareDialog } from './openFileShareDialog.tsx'
import { ResourceBreadcrumbs } from './ResourceBreadcrumbs.tsx'
import { UploadZone } from './UploadZone.tsx'
import { useFileShortcuts } from './useFileShortcuts.ts'
import { useResourceCommands } from './useResourceCommands.ts'
import { useResourceDragAndDrop } from './useResourceDragAndDrop.ts'
import type { Resources } from './useResources.ts'

function emptyVariant({ isFolderGone, isSearch, hasFolders, currentPath }: Resources) {
  if (isFolderGone) return 'gone'
  if (isSearch) return hasFolders ? 'folder-search' : 'search'
  return hasFolders && currentPath ? 'folder' : 'default'
}

interface ResourceBrowserProps {
  resources: Resources
  /** Opens a folder. The root is the empty path. */
  onOpenPath: (path: string) => void
  /** The folder whose name is being edited. It may not have been created yet. */
  renamingFolderId: string | undefined
  onRenameFolder: (id: string | undefined) => void
  onNewFolder: () => void
  onPickFiles: () => void
  /** Into the open folder, unless the path of another one is given. */
  onUpload: (files: DroppedFile[], folderPath?: string) => void
}

/** Files and folders with their commands, menus and dialogs. */
export function ResourceBrowser(props: ResourceBrowserProps) {
  const { resources, onOpenPath, renamingFolderId, onRenameFolder, onNewFolder, onPickFiles, onUpload } =
    props
  const { items, folders, hasFolders, crumbs } = resources
  const { t } = useTranslation()

  const [mode, setMode] = useResourceViewMode()
  const selection = useFinderSelection(items)
  const { selectedItems } = selection
  const selectAllFiles = () => void selectAll(selection, items, resources.loadAll)
  const commands = useResourceCommands(resources, selection.clear)
  const moves = { onMoveAttachments: commands.moveFiles, onMoveFolder: commands.moveFolder }
  const { drag, activeDrag, overlayRef } = useResourceDragAndDrop({
    enabled: hasFolders,
    selectedItems,
    items,
    folders,
    ...moves,
  })
  /** The folder over which files of the device are dragged. */
  const [aimedPath, setAimedPath] = useState<string>()

  const [described, setDescribed] = useState<Attachment>()
  const [renamingId, setRenamingId] = useState<string>()
  const [fileMenu, setFileMenu] = useState<FileMenuState>()
  const [folderMenu, setFolderMenu] = useState<FolderMenuState>()
  const { openFile, viewer } = useFileViewer(items, resources.loadMore)

  const { cutIds, cancelCut } = useFileShortcuts({
    resources,
    selectedItems,
    ...moves,
    onSelectAll: selectAllFiles,
    onRename(chosen) {
      if (chosen.folder) onRenameFolder(chosen.folder.id)
      else if (chosen.files.length === 1) setRenamingId(chosen.files[0]?.id)
    },
    onDelete: (chosen) =>
      chosen.folder ? commands.deleteFolder(chosen.folder) : commands.deleteFiles(chosen.files),
  })
  useFinderEscape(() => {
    setFileMenu(undefined)
    setFolderMenu(undefined)
    setRenamingId(undefined)
    onRenameFolder(undefined)
    selection.clear()
    cancelCut()
  })

  const isTouch = useMediaQuery('(pointer: coarse)')
  /** On touch screens, holding a file selects it. After a command about it, the next tap would select a second one. */
  const endHold =
    <Files,>(run: (files: Files) => void) =>
    (files: Files) => {
      if (isTouch && selectedItems.length === 1) selection.clear()
      run(files)
    }

  const interaction: FinderInteraction = {
    isSelected: selection.isSelected,
    isSelecting: selectedItems.length > 0,
    onItemClick: ({ id }, modifiers) => selection.onItemClick(id, modifiers),
    onItemDoubleClick: openFile,
    onItemContextMenu: (item, at) =>
      setFileMenu({ ...at, items: selection.itemsForMenu(item), clicked: item }),
    renamingId,
    onRenameSubmit(id, typed) {
      setRenamingId(undefined)
      const file = items.find((item) => item.id === id)
      const name = withEnding(typed, file?.name ?? '')
      if (name !== file?.name) void commands.renameFile(id, name)
    },
    onRenameCancel: () => setRenamingId(undefined),
    drag: drag && { ...drag, targetPath: aimedPath ?? drag.targetPath },
    cutIds,
  }
  const folderInteraction: FolderInteraction = {
    renamingId: renamingFolderId,
    onOpen: ({ path }) => onOpenPath(path),
    onContextMenu: (folder, at) => setFolderMenu({ ...at, folder }),
    onRenameSubmit(id, name) {
      onRenameFolder(undefined)
      commands.renameFolder(id, name)
    },
    onRenameCancel: () => onRenameFolder(undefined),
  }

  // While loading, "0" would suggest that there are no files.
  const isCounted = !resources.isEmpty || !(resources.isLoading || resources.isMissing)
  const isSlow = useDelayedFlag(resources.isLoading && resources.isEmpty, 300)
  const View = mode === 'grid' ? FinderGrid : FinderList
  return (
    <>
      <div className="resource-place">
        {hasFolders ? (
          <ResourceBreadcrumbs crumbs={crumbs} onNavigate={onOpenPath} drag={drag} />
        ) : (
          <h2>{t('resources')}</h2>
        )}
        {isCounted && (
          <span className="resource-count">
            {items.length}
            {resources.hasMore && '+'}
          </span>
        )}
        <FinderViewSwitch mode={mode} onChange={setMode} />
      </div>
      <UploadZone onUpload={onUpload} onAim={setAimedPath}>
        <LoadingEmptyState isLoading={isSlow} />
        <FinderSurface selection={selection} onContextMenu={(at) => setFileMenu({ ...at, items: [] })}>
          {!resources.isEmpty && (
            <View
              items={items}
              interaction={interaction}
              folders={folders}
              folderInteraction={hasFolders ? folderInteraction : undefined}
            />
          )}
          {resources.isMissing && (
            <FinderFailure isLoading={resources.isRetrying} onRetry={resources.retry} />
          )}
          {resources.isEmpty && !resources.isMissing && !resources.isLoading && (
            <FinderEmptyState variant={emptyVariant(resources)} />
          )}
          <FinderEnd isLoading={resources.isLoadingMore} onRetry={resources.retryMore} />
        </FinderSurface>
      </UploadZone>

      <FinderDragOverlay active={activeDrag} ref={overlayRef} />
      <FinderSelectionBar
        selectedCount={selectedItems.length}
        isTrash={false}
        onDuplicate={() => commands.duplicateFiles(selectedItems)}
        onDelete={() => commands.deleteFiles(selectedItems)}
        onDeselect={selection.clear}
      />
      {viewer}
      <FinderInfoSheet item={described} onClose={() => setDescribed(undefined)} />
      <FinderItemMenu
        state={fileMenu}
        onClose={() => setFileMenu(undefined)}
        onPreview={endHold(openFile)}
        onGetInfo={endHold(setDescribed)}
        onRename={endHold(({ id }) => setRenamingId(id))}
        onDuplicate={endHold(commands.duplicateFiles)}
        onDownload={endHold(downloadAttachment)}
        onShare={endHold(openFileShareDialog)}
        onDelete={commands.deleteFiles}
        onSelectAll={selectAllFiles}
        onUpload={onPickFiles}
        onNewFolder={hasFolders ? onNewFolder : undefined}
      />
      <FolderContextMenu
        state={folderMenu}
        onClose={() => setFolderMenu(undefined)}
        onOpen={({ path }) => onOpenPath(path)}
        onRename={({ id }) => onRenameFolder(id)}
        onDelete={commands.deleteFolder}
      />
    </>
  )
}
