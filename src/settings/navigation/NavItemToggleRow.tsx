import type { RouterItem } from '../../stores/frame/navigationItems.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { EntryIcon } from '../../ui/icons/EntryIcon.tsx'

interface NavItemToggleRowProps {
  item: RouterItem
  label: string
  hint?: string
  selected: boolean
  disabled?: boolean
  onToggle: () => void
}

export function NavItemToggleRow({ item, label, hint, selected, disabled, onToggle }: NavItemToggleRowProps) {
  return (
    <div className="sortable-switch">
      <EntryIcon item={item} />
      <Switch label={label} hint={hint} isOn={selected} disabled={disabled} onChange={onToggle} />
    </div>
  )
}
