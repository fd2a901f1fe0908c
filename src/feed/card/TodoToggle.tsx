import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { saveChange } from './saveChange.ts'

interface TodoToggleProps {
  note: LegacyNote
  /** Pixels of the icon. */
  size: number
}

/** Completes a to-do, and brings back a completed one. */
export function TodoToggle({ note: { id, isArchived }, size }: TodoToggleProps) {
  const { t } = useTranslation()
  const label = t(isArchived ? 'restore' : 'complete')
  return (
    <button
      type="button"
      className={classes('icon-button', isArchived ? 'text-info' : 'text-success')}
      aria-label={label}
      data-tooltip={label}
      onClick={(event) => {
        event.stopPropagation()
        void saveChange({ id, isArchived: !isArchived })
      }}
    >
      <IconlyFlatIcon name={isArchived ? 'refresh' : 'circle'} width={size} />
    </button>
  )
}
