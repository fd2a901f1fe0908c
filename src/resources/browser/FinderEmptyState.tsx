import './finder.css'
import { touchScreen, useMediaQuery } from '../../platform/useMediaQuery.ts'
import { formatShortcut, loadShortcuts } from '../../stores/frame/shortcuts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const dragHint = 'drag-files-here-to-upload'

const variants = {
  default: { icon: 'tabler:cloud-upload', title: 'no-files-yet', hint: dragHint },
  trash: { icon: 'tabler:trash', title: 'trash-empty', hint: 'trash-empty-hint' },
  search: { icon: 'tabler:search', title: 'no-results', hint: 'nothing-here-matches' },
  'folder-search': { icon: 'tabler:search', title: 'no-results', hint: 'no-files-match' },
  gone: { icon: 'tabler:folder-open', title: 'folder-gone', hint: 'folder-gone-hint' },
  folder: { icon: 'tabler:folder-open', title: 'folder-empty', hint: dragHint },
}

export function FinderEmptyState({ variant = 'default' }: { variant?: keyof typeof variants }) {
  const { t } = useTranslation()
  const isTouch = useMediaQuery(touchScreen)
  const { icon, title, hint } = variants[variant]
  return (
    <div className="finder-empty">
      <Icon icon={icon} width={44} />
      <p className="font-semibold">{t(title)}</p>
      <p className="text-muted text-sm">
        {/* On phones and tablets there is nothing to drag, and no key to press. */}
        {!(isTouch && hint === dragHint) && t(hint)}
        {variant === 'folder-search' && !isTouch && (
          <> {t('search-all-folders', { shortcut: formatShortcut(loadShortcuts().globalSearch) })}</>
        )}
      </p>
    </div>
  )
}
