import './finderItems.css'
import { type CSSProperties, type ReactNode, useMemo, useRef } from 'react'
import { useSearchParams } from 'react-router'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { type Entry, FinderEntry, type FinderLook } from './FinderEntry.tsx'
import type { FinderInteraction, FolderInteraction } from './interactions.ts'
import { useEntryEvents } from './useEntryEvents.ts'
import { useFieldRows } from './useFieldRows.ts'
import { useRovingFocus } from './useRovingFocus.ts'

export interface FinderViewProps {
  items: readonly Attachment[]
  interaction: FinderInteraction
  folders?: readonly ResourceFolder[]
  /** Without it, no folders are shown. */
  folderInteraction?: FolderInteraction
}

interface FinderFieldProps extends FinderViewProps {
  look: FinderLook
  header?: ReactNode
}

/** Shorter lists mount all files, so that the browser's find-in-page works. */
const longList = 100

/** Folders and files as a grid of tiles or a list of rows. Only those near the visible area are mounted. */
export function FinderField({
  look,
  header,
  items,
  interaction,
  folders,
  folderInteraction,
}: FinderFieldProps) {
  const { t } = useTranslation()
  const field = useRef<HTMLDivElement>(null)
  const hasFolders = folderInteraction !== undefined
  const entries = useMemo(() => toEntries(items, hasFolders ? folders : []), [items, hasFolders, folders])

  const rows = useFieldRows(field)
  const minWidth = useMediaQuery('(width >= 640px)') ? 130 : 100
  const columns = look === 'grid' && rows ? Math.max(1, Math.floor(rows.width / minWidth)) : 1
  const { tabStop, moveFocus, onFocus } = useRovingFocus(field, entries, columns)
  const events = useEntryEvents(entries, { interaction, folderInteraction, moveFocus })

  const highlightedId = useSearchParams()[0].get('highlight')
  const { drag, cutIds, renamingId, trashed = false } = interaction
  const isRenaming = ({ file, folder }: Entry) =>
    file
      ? file.id === renamingId
      : [folder.id, folder.optimisticKey].includes(folderInteraction?.renamingId ?? '')

  // Entries in use stay mounted when scrolled away, such as one that is being renamed or dragged.
  const inUse = new Set([tabStop, highlightedId, drag?.draggedId, renamingId, folderInteraction?.renamingId])
  const isLong = entries.length > longList
  const isMounted = ({ key, file, folder }: Entry, index: number) => {
    const row = Math.floor(index / columns)
    const isNear = !isLong || (rows && row >= rows.from && row < rows.to)
    return isNear || inUse.has(key) || inUse.has((file ?? folder).id)
  }

  function renderEntry(entry: Entry, index: number) {
    const { key, file, folder } = entry
    const { id } = file ?? folder
    const edited = isRenaming(entry)
    return (
      <FinderEntry
        key={key}
        entryKey={key}
        file={file}
        folder={folder}
        look={look}
        index={index}
        columns={columns}
        count={entries.length}
        isSelected={file !== undefined && interaction.isSelected(id)}
        isFaded={drag?.draggedId === id || cutIds?.has(id) === true}
        isDropTarget={folder !== undefined && drag?.targetPath === folder.path}
        isHighlighted={id === highlightedId}
        isTrashed={trashed}
        isTabStop={key === tabStop}
        onRename={
          edited
            ? (name) => (file ? interaction.onRenameSubmit : folderInteraction?.onRenameSubmit)?.(id, name)
            : undefined
        }
        onRenameCancel={edited ? (file ? interaction : folderInteraction)?.onRenameCancel : undefined}
      />
    )
  }

  const layout: CSSProperties & Record<'--columns' | '--rows', number> = {
    '--columns': columns,
    '--rows': Math.ceil(entries.length / columns),
  }
  return (
    <div
      role="listbox"
      className="finder-view"
      style={layout}
      data-look={look}
      aria-label={t('file-list')}
      aria-multiselectable
      tabIndex={-1}
      onFocus={onFocus}
      {...events}
    >
      {header}
      <div ref={field} role="presentation" className="finder-field">
        <div aria-hidden="true" className="finder-sample" />
        {rows &&
          entries.flatMap((entry, index) => (isMounted(entry, index) ? renderEntry(entry, index) : []))}
      </div>
    </div>
  )
}

const toEntries = (
  files: readonly Attachment[],
  folders: readonly ResourceFolder[] = [],
): readonly Entry[] => [
  ...folders.map((folder) => ({ key: folder.optimisticKey ?? folder.id, folder })),
  ...files.map((file) => ({ key: file.id, file })),
]
