import './finder.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { ResourceViewMode } from './useResourceViewMode.ts'

interface FinderViewSwitchProps {
  mode: ResourceViewMode
  onChange: (mode: ResourceViewMode) => void
}

const modes = [
  { mode: 'grid', icon: 'grid' },
  { mode: 'list', icon: 'editor-list-bullet' },
] as const

export function FinderViewSwitch({ mode, onChange }: FinderViewSwitchProps) {
  const { t } = useTranslation()
  return (
    <div className="finder-switch">
      {modes.map((choice) => (
        <Button
          key={choice.mode}
          size="icon"
          variant="ghost"
          aria-label={t(`${choice.mode}-view`)}
          aria-pressed={mode === choice.mode}
          onClick={() => onChange(choice.mode)}
        >
          <IconlyFlatIcon name={choice.icon} width={18} animate trigger="click" />
        </Button>
      ))}
    </div>
  )
}
