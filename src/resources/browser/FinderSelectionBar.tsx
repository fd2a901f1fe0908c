import './finder.css'
import { useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface FinderSelectionBarProps {
  selectedCount: number
  isTrash: boolean
  onRestore?: () => void
  onPurge?: () => void
  onDuplicate?: () => void
  onDelete?: () => void
  onDeselect: () => void
}

/** The commands for all selected files, floating above the page. */
export function FinderSelectionBar({ selectedCount, isTrash, ...commands }: FinderSelectionBarProps) {
  const { t } = useTranslation()
  const isOpen = selectedCount > 0
  // The bar fades out with its last content.
  const [shown, setShown] = useState({ selectedCount, isTrash })
  if (isOpen && (shown.selectedCount !== selectedCount || shown.isTrash !== isTrash)) {
    setShown({ selectedCount, isTrash })
  }
  return createPortal(
    <div
      role="toolbar"
      aria-label={t('selection-actions')}
      className="finder-bar"
      data-open={isOpen || undefined}
      inert={!isOpen}
    >
      <span role="status" className="px-2 text-muted text-sm tabular-nums">
        {t('selected', { count: shown.selectedCount })}
      </span>
      {shown.isTrash ? (
        <>
          <BarButton label="restore" icon="tabler:arrow-back-up" onClick={commands.onRestore} />
          <BarButton label="delete-permanently" icon="tabler:trash-x" isDanger onClick={commands.onPurge} />
        </>
      ) : (
        <>
          <BarButton label="duplicate" icon="tabler:copy" onClick={commands.onDuplicate} />
          <BarButton label="delete" icon="tabler:trash" isDanger onClick={commands.onDelete} />
        </>
      )}
      <Button size="icon" variant="ghost" aria-label={t('deselect')} onClick={commands.onDeselect}>
        <Icon icon="tabler:x" width={18} />
      </Button>
    </div>,
    document.body,
  )
}

interface BarButtonProps {
  /** A translation key. */
  label: string
  icon: string
  isDanger?: boolean
  onClick?: () => void
}

function BarButton({ label, icon, isDanger = false, onClick }: BarButtonProps) {
  const { t } = useTranslation()
  return (
    <Button
      size="sm"
      variant="ghost"
      className={isDanger ? 'text-danger' : undefined}
      aria-label={t(label)}
      startContent={<Icon icon={icon} width={18} animationTrigger="hover" />}
      onClick={onClick}
    >
      <span className="max-sm:hidden">{t(label)}</span>
    </Button>
  )
}
