import './timeMenu.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { type WalkRangeId, walkRange, walkRanges } from './walkRanges.ts'

interface TimeMenuProps {
  range: WalkRangeId
  /** Whose name the button shows: for "auto", where it has found notes. */
  shownRange: WalkRangeId
  onChange: (range: WalkRangeId) => void
}

/** Chooses the time of which the notes are dealt. */
export function TimeMenu({ range, shownRange, onChange }: TimeMenuProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger className="walk-menu-button">
        <Icon icon="solar:calendar-linear" width={16} />
        <span>{t(walkRange(shownRange).label)}</span>
        <Icon icon="tabler:chevron-down" width={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="walk-time-menu">
        <DropdownMenuGroup>
          <DropdownMenuLabel className="walk-time-menu-head">
            <strong>{t('walk-range')}</strong>
            {t('choose-memory-period')}
          </DropdownMenuLabel>
          <DropdownMenuRadioGroup value={range} onValueChange={onChange}>
            {walkRanges.map(({ id, label, shortLabel }) => (
              <DropdownMenuRadioItem key={id} value={id} closeOnClick>
                <Icon icon={id === 'reunion' ? 'solar:history-linear' : 'solar:calendar-linear'} width={16} />
                {t(label)}
                {/* Some languages have one name for both. */}
                {t(shortLabel) !== t(label) && <small>{t(shortLabel)}</small>}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
