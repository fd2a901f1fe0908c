import type { RouterItem } from '../../../startup/stores/frame/navigationItems.ts'
import { Icon } from '../../icons/Icon.tsx'
import { navigationIconName } from '../../icons/iconTables.ts'
import { NavigationIcon } from '../../icons/NavigationIcon.tsx'

interface BarIconProps {
  item: RouterItem
  active: boolean
  playOnInteraction?: boolean
}

export function BarIcon({ item, active, playOnInteraction }: BarIconProps) {
  const name = navigationIconName(item.title)
  if (!name) return <Icon icon={item.icon} width={24} />
  return <NavigationIcon name={name} active={active} size={24} playOnInteraction={playOnInteraction} />
}
