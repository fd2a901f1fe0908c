import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { navigationIconName } from '../../../ui/icons/iconTables.ts'
import { NavigationIcon } from '../../../ui/icons/NavigationIcon.tsx'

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
