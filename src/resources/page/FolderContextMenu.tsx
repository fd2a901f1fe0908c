import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { FinderContextMenu } from '../browser/FinderContextMenu.tsx'

export interface FolderMenuState {
  x: number
  y: number
  folder: ResourceFolder
}

type OnFolder = (folder: ResourceFolder) => void

interface FolderContextMenuProps {
  state: FolderMenuState | undefined
  onClose: () => void
  onOpen: OnFolder
  onRename: OnFolder
  onDelete: OnFolder
}

export function FolderContextMenu({ state, onClose, onOpen, onRename, onDelete }: FolderContextMenuProps) {
  const { t } = useTranslation()
  if (!state) return null
  const { x, y, folder } = state
  const row = (key: string, icon: string, run: OnFolder) =>
    ({ kind: 'item', key, label: t(key), icon, run: () => run(folder) }) as const
  return (
    <FinderContextMenu
      x={x}
      y={y}
      rows={[
        row('open', 'tabler:folder-open', onOpen),
        row('rename', 'tabler:cursor-text', onRename),
        { kind: 'sep' },
        { ...row('delete', 'tabler:trash', onDelete), danger: true },
      ]}
      onClose={onClose}
    />
  )
}
