import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { FinderGridItem, FinderListItem } from './fileItems.tsx'
import { FinderFolderRow, FinderFolderTile } from './folderItems.tsx'
import { InlineRenameInput } from './InlineRenameInput.tsx'

/** A file or a folder of a view. */
export type Entry = { key: string } & (
  | { file: Attachment; folder?: undefined }
  | { folder: ResourceFolder; file?: undefined }
)

export type FinderLook = 'grid' | 'list'

interface FinderEntryProps {
  entryKey: string
  file?: Attachment
  folder?: ResourceFolder
  look: FinderLook
  /** Its place among all entries, from 0. */
  index: number
  columns: number
  /** Of all entries. */
  count: number
  isSelected: boolean
  /** Being dragged, or cut and not yet pasted. */
  isFaded: boolean
  isDropTarget: boolean
  /** Found by the search. */
  isHighlighted: boolean
  isTrashed: boolean
  /** Roving tabindex: one entry of the view is in the tab order. */
  isTabStop: boolean
  /** Only while its name is being edited. */
  onRename?: (name: string) => void
  onRenameCancel?: () => void
}

/**
 * A file or folder in a view. Memoized: a selection rectangle changes a few of thousands many times a second.
 * `FinderField` handles its events.
 */
export const FinderEntry = memo(function FinderEntry(props: FinderEntryProps) {
  const { entryKey, file, folder, look, index, columns, isHighlighted, isTrashed, onRename, onRenameCancel } =
    props
  const { t } = useTranslation()
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (isHighlighted) element.current?.scrollIntoView({ block: 'nearest' })
  }, [isHighlighted])

  const edited = onRename && onRenameCancel && (
    <InlineRenameInput
      initialName={file?.name ?? folder?.name ?? ''}
      onSubmit={onRename}
      onCancel={onRenameCancel}
    />
  )
  const place: CSSProperties & Record<'--column' | '--row', number> = {
    '--column': index % columns,
    '--row': Math.floor(index / columns),
  }
  // An option would hide the field inside it from screen readers.
  const semantics = edited
    ? { role: 'group' }
    : {
        role: 'option',
        'aria-selected': file !== undefined && props.isSelected,
        'aria-description': folder && t('folder'),
        'aria-posinset': index + 1,
        'aria-setsize': props.count,
      }
  return (
    <div
      ref={element}
      {...semantics}
      className="finder-item"
      style={place}
      data-finder-item
      data-key={entryKey}
      data-id={file?.id}
      data-drop-path={folder?.path}
      data-drop-over={props.isDropTarget || undefined}
      data-faded={props.isFaded || undefined}
      data-highlighted={isHighlighted || undefined}
      tabIndex={props.isTabStop ? 0 : -1}
    >
      {file && renderFile(look, file, isTrashed, edited)}
      {folder && renderFolder(look, folder, edited)}
    </div>
  )
})

const renderFile = (look: FinderLook, item: Attachment, isTrashed: boolean, edited: ReactNode) =>
  look === 'grid' ? (
    <FinderGridItem item={item} isTrashed={isTrashed} nameField={edited} />
  ) : (
    <FinderListItem item={item} isTrashed={isTrashed} nameField={edited} />
  )

const renderFolder = (look: FinderLook, folder: ResourceFolder, edited: ReactNode) =>
  look === 'grid' ? (
    <FinderFolderTile folder={folder} nameField={edited} />
  ) : (
    <FinderFolderRow folder={folder} nameField={edited} />
  )
