import type { ReactNode } from 'react'
import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { FolderGlyph } from './FolderGlyph.tsx'

interface FolderItemProps {
  folder: ResourceFolder
  /** Replaces the name while it is being edited. */
  nameField: ReactNode
}

export function FinderFolderTile({ folder, nameField }: FolderItemProps) {
  return (
    <div className="finder-tile">
      <FolderGlyph size={96} />
      {nameField || (
        <span className="finder-name">
          <FolderName folder={folder} />
        </span>
      )}
    </div>
  )
}

export function FinderFolderRow({ folder, nameField }: FolderItemProps) {
  const { t } = useTranslation()
  return (
    <div className="finder-columns">
      <div className="finder-name-cell">
        <FolderGlyph size={34} />
        {nameField || <FolderName folder={folder} />}
      </div>
      <div className="finder-column">{t('folder')}</div>
      <div className="finder-column" />
      <div className="finder-column" />
    </div>
  )
}

const FolderName = ({ folder: { name } }: { folder: ResourceFolder }) => (
  <bdi className="truncate" title={name}>
    {name}
  </bdi>
)
