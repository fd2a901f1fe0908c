import './finder.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const variants = {
  default: { icon: 'tabler:cloud-upload', title: 'no-files-yet', hint: 'drag-files-here-to-upload' },
  trash: { icon: 'tabler:trash', title: 'trash-empty', hint: 'trash-empty-hint' },
  search: { icon: 'tabler:search', title: 'no-results', hint: 'no-files-match' },
  gone: { icon: 'tabler:folder-open', title: 'folder-gone', hint: 'folder-gone-hint' },
  folder: { icon: 'tabler:folder-open', title: 'folder-empty', hint: 'drag-files-here-to-upload' },
}

export function FinderEmptyState({ variant = 'default' }: { variant?: keyof typeof variants }) {
  const { t } = useTranslation()
  const { icon, title, hint } = variants[variant]
  return (
    <div className="finder-empty">
      <Icon icon={icon} width={44} />
      <p className="font-semibold">{t(title)}</p>
      <p className="text-muted text-sm">{t(hint)}</p>
    </div>
  )
}
