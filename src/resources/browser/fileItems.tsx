import type { ReactNode } from 'react'
import type { Attachment } from '../../contracts/files/resource.ts'
import { CardMark } from '../../notes/card/CardMark.tsx'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AttachmentThumb } from '../data/AttachmentThumb.tsx'
import { fileBaseName, fileExtension } from '../data/attachmentFile.ts'
import { formatDecimalSize } from './formatDecimalSize.ts'
import { StillIcon } from './StillIcon.tsx'
import { SourceNoteBadge } from './sourceNote.tsx'

interface FileItemProps {
  item: Attachment
  /** In the trash. */
  isTrashed: boolean
  /** Replaces the name while it is being edited. */
  nameField: ReactNode
}

export function FinderGridItem({ item, isTrashed, nameField }: FileItemProps) {
  return (
    <div className="finder-tile">
      <AttachmentThumb item={item} size={96} />
      {nameField || (
        <span className="finder-name">
          <FileName item={item} />
        </span>
      )}
      {isTrashed && item.folderPath ? (
        <FolderPath path={item.folderPath} />
      ) : (
        <span className="finder-details">
          <bdi>{formatDecimalSize(item.size)}</bdi> ·{' '}
          <bdi>{formatDigits(new Date(item.createdAt), 'day of year')}</bdi>
        </span>
      )}
      {isTrashed && <FinderTrashActions />}
    </div>
  )
}

export function FinderListItem({ item, isTrashed, nameField }: FileItemProps) {
  return (
    <div className="finder-columns">
      <div className="finder-name-cell">
        <AttachmentThumb item={item} size={32} />
        {nameField || <FileName item={item} />}
        {isTrashed && item.folderPath && <FolderPath path={item.folderPath} />}
        {isTrashed && <FinderTrashActions />}
      </div>
      <div className="finder-column">{fileExtension(item.name).toUpperCase() || '—'}</div>
      <div className="finder-column text-end">
        <bdi>{formatDecimalSize(item.size)}</bdi>
      </div>
      <div className="finder-column text-end">{formatDigits(new Date(item.createdAt), 'time')}</div>
    </div>
  )
}

/** Where a deleted file was. */
const FolderPath = ({ path }: { path: string }) => (
  <bdi className="finder-details text-ellipsis" title={path}>
    {path}
  </bdi>
)

function FileName({ item: { name, noteId, isShared } }: { item: Attachment }) {
  const { t } = useTranslation()
  return (
    <>
      {isShared && <CardMark icon="eye" size={16} label={t('shared')} />}
      {noteId && <SourceNoteBadge noteId={noteId} />}
      <bdi className="truncate" title={name}>
        {/[^.]/.test(fileBaseName(name)) ? fileBaseName(name) : name}
      </bdi>
    </>
  )
}

/**
 * Shown under the pointer. `FinderField` runs what `data-trash-action` names; the keyboard has the menu, as options can't
 * contain buttons.
 */
function FinderTrashActions() {
  const { t } = useTranslation()
  return (
    <span data-marquee-ignore className="finder-trash-actions">
      <span title={t('restore')} data-trash-action="restore">
        <StillIcon icon="tabler:arrow-back-up" width={16} />
      </span>
      <span className="text-danger" title={t('delete-permanently')} data-trash-action="purge">
        <StillIcon icon="tabler:trash-x" width={16} />
      </span>
    </span>
  )
}
