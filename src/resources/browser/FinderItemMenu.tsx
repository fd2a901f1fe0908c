import type { Attachment } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { FinderContextMenu, type FinderMenuRow } from './FinderContextMenu.tsx'

export interface FileMenuState {
  x: number
  y: number
  /** The files that it acts on. None for the menu of the free surface. */
  items: readonly Attachment[]
  /** The one that was clicked. */
  clicked?: Attachment
}

type OnFile = (item: Attachment) => void
type OnFiles = (items: readonly Attachment[]) => void

interface FileCommands {
  onPreview?: OnFile
  onGetInfo?: OnFile
  onRename?: OnFile
  onDuplicate?: OnFiles
  onDownload?: OnFile
  onShare?: OnFile
  onDelete?: OnFiles
  onSelectAll?: () => void
  onUpload?: () => void
  onNewFolder?: () => void
  /** In the trash: only these two apply. */
  trashed?: boolean
  onRestore?: OnFiles
  onPurge?: OnFiles
}

interface FinderItemMenuProps extends FileCommands {
  state: FileMenuState | undefined
  onClose: () => void
}

/** The menu of one file, of several, or of the free surface around them. */
export function FinderItemMenu({ state, onClose, ...commands }: FinderItemMenuProps) {
  const { t } = useTranslation()
  if (!state) return null
  const { x, y } = state
  return <FinderContextMenu x={x} y={y} rows={buildItemMenuRows(state, commands, t)} onClose={onClose} />
}

/** The rows whose command is given. */
export function buildItemMenuRows(
  { items, clicked }: Pick<FileMenuState, 'items' | 'clicked'>,
  commands: FileCommands,
  t: (key: string) => string,
): FinderMenuRow[] {
  const first = clicked ?? items[0]
  const count = items.length > 1 ? ` (${items.length})` : ''

  const row = (key: string, icon: string, run: (() => void) | undefined, label = t(key)): FinderMenuRow[] =>
    run ? [{ kind: 'item', key, label, icon, run }] : []
  const danger = (rows: FinderMenuRow[]): FinderMenuRow[] => rows.map((item) => ({ ...item, danger: true }))
  const onFirst = (run?: OnFile) => run && first && (() => run(first))
  const onAll = (run?: OnFiles) => run && (() => run(items))
  const separator: FinderMenuRow = { kind: 'sep' }

  if (!first) {
    return [
      ...row('new-folder', 'tabler:folder-plus', commands.onNewFolder),
      ...row('upload', 'tabler:upload', commands.onUpload),
      ...row('select-all', 'lucide:square-check', commands.onSelectAll),
    ]
  }
  if (commands.trashed) {
    const restore = row('restore', 'tabler:arrow-back-up', onAll(commands.onRestore), t('restore') + count)
    const purge = row('purge', 'tabler:trash-x', onAll(commands.onPurge), t('delete-permanently') + count)
    return purge.length > 0 ? [...restore, separator, ...danger(purge)] : restore
  }
  const info = row('info', 'tabler:info-circle', onFirst(commands.onGetInfo), t('get-info'))
  const duplicate = row('duplicate', 'tabler:copy', onAll(commands.onDuplicate), t('duplicate') + count)
  const remove = danger(row('delete', 'tabler:trash', onAll(commands.onDelete), t('delete') + count))
  if (items.length > 1) return [...info, separator, ...duplicate, separator, ...remove]
  return [
    ...row('preview', 'tabler:eye', onFirst(commands.onPreview)),
    ...info,
    separator,
    ...row('rename', 'tabler:cursor-text', onFirst(commands.onRename)),
    ...duplicate,
    separator,
    ...row('download', 'tabler:download', onFirst(commands.onDownload)),
    ...row('share', 'tabler:share-2', onFirst(commands.onShare)),
    separator,
    ...remove,
  ]
}
