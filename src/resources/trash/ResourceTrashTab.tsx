import './resourceTrash.css'
import { useEffect, useMemo, useState } from 'react'
import { matchesSearch } from '../../contracts/searchable.ts'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { EmptyTrashButton } from '../../ui/controls/buttons/EmptyTrashButton.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import { FinderEmptyState } from '../browser/FinderEmptyState.tsx'
import { FinderEnd } from '../browser/FinderEnd.tsx'
import { FinderFailure } from '../browser/FinderFailure.tsx'
import { type FileMenuState, FinderItemMenu } from '../browser/FinderItemMenu.tsx'
import { FinderSearchField } from '../browser/FinderSearchField.tsx'
import { FinderSelectionBar } from '../browser/FinderSelectionBar.tsx'
import { FinderSurface } from '../browser/FinderSurface.tsx'
import { FinderViewSwitch } from '../browser/FinderViewSwitch.tsx'
import { FinderGrid, FinderList } from '../browser/finderViews.tsx'
import type { FinderInteraction } from '../browser/interactions.ts'
import { selectAll } from '../browser/selectAll.ts'
import { useFileViewer } from '../browser/useFileViewer.tsx'
import { useFinderEscape } from '../browser/useFinderEscape.ts'
import { useFinderSelection } from '../browser/useFinderSelection.ts'
import { shortcutOf, usePageKeys } from '../browser/usePageKeys.ts'
import { useResourceViewMode } from '../browser/useResourceViewMode.ts'
import {
  furtherPages,
  loadAllAttachments,
  loadedAttachments,
  useAttachmentList,
} from '../data/useAttachmentList.ts'
import { useTrashCommands } from './useTrashCommands.tsx'

/** The deleted files, which can be restored or deleted for good. */
export function ResourceTrashTab() {
  const list = useAttachmentList({ trashed: true })
  const { isLoadingMore, loadMore, retryMore } = furtherPages(list)
  const [searchText, setSearchText] = useState('')
  const items = useMemo(
    () => loadedAttachments(list.data).filter(({ name }) => matchesSearch(name, searchText)),
    [list.data, searchText],
  )
  const [mode, setMode] = useResourceViewMode()
  const selection = useFinderSelection(items)
  const { selectedItems } = selection
  const { restoreFiles, purgeFiles, purgeAll, isEmptying } = useTrashCommands(selection.clear)
  // At the end of the few files found, the next page would load only every half second.
  useEffect(() => {
    if (searchText.trim()) loadMore?.()
  }, [searchText, loadMore])

  const [menu, setMenu] = useState<FileMenuState>()
  const { openFile, viewer } = useFileViewer(items, loadMore)
  useFinderEscape(() => {
    setMenu(undefined)
    selection.clear()
  })
  const selectAllFiles = () => void selectAll(selection, items, loadAll)
  usePageKeys((event) => {
    const shortcut = shortcutOf(event)
    if (shortcut === 'mod+a') selectAllFiles()
    else if (shortcut === 'Delete') purgeFiles(selectedItems)
    else return false
    return true
  })
  // This page has no feed, which would signal the first screen.
  useEffect(() => void markFirstScreenShown(), [])

  const interaction: FinderInteraction = {
    isSelected: selection.isSelected,
    isSelecting: selectedItems.length > 0,
    onItemClick: ({ id }, modifiers) => selection.onItemClick(id, modifiers),
    onItemDoubleClick: openFile,
    onItemContextMenu: (item, at) => setMenu({ ...at, items: selection.itemsForMenu(item) }),
    trashed: true,
    onRestoreOne: (item) => restoreFiles([item]),
    onPurgeOne: (item) => purgeFiles([item]),
  }

  async function loadAll() {
    const all = await loadAllAttachments(list)
    return all.filter(({ name }) => matchesSearch(name, searchText))
  }

  const isSlow = useDelayedFlag(list.isLoading, 300)
  const View = mode === 'grid' ? FinderGrid : FinderList
  return (
    <div className="resource-trash">
      <div className="resource-trash-tools">
        {list.data && (
          <span className="rounded-full bg-hover px-3 py-1 text-sm tabular-nums">
            {items.length}
            {list.hasNextPage && '+'}
          </span>
        )}
        <FinderSearchField value={searchText} onChange={setSearchText} />
        <FinderViewSwitch mode={mode} onChange={setMode} />
        {items.length > 0 && <EmptyTrashButton isLoading={isEmptying} onClick={purgeAll} />}
      </div>
      <LoadingEmptyState isLoading={isSlow} />
      <ScrollArea className="flex-1" isPage onBottom={loadMore}>
        <FinderSurface selection={selection} onContextMenu={(at) => setMenu({ ...at, items: [] })}>
          {list.isLoadingError ? (
            <FinderFailure isLoading={list.isFetching} onRetry={() => void list.refetch()} />
          ) : items.length > 0 ? (
            <View items={items} interaction={interaction} />
          ) : (
            // A search continues in the pages that have not loaded.
            !list.isLoading &&
            !list.hasNextPage && <FinderEmptyState variant={searchText.trim() ? 'search' : 'trash'} />
          )}
          <FinderEnd isLoading={isLoadingMore} onRetry={retryMore} />
        </FinderSurface>
      </ScrollArea>

      <FinderSelectionBar
        isTrash
        selectedCount={selectedItems.length}
        onRestore={() => restoreFiles(selectedItems)}
        onPurge={() => purgeFiles(selectedItems)}
        onDeselect={selection.clear}
      />
      {viewer}
      <FinderItemMenu
        trashed
        state={menu}
        onClose={() => setMenu(undefined)}
        onRestore={restoreFiles}
        onPurge={purgeFiles}
        onSelectAll={selectAllFiles}
      />
    </div>
  )
}
