import type { RouterItem } from '../../stores/frame/navigationItems.ts'
import { Icon } from './Icon.tsx'
import { navigationIconName } from './iconTables.ts'
import { NavigationIcon } from './NavigationIcon.tsx'

interface EntryIconProps {
  item: Pick<RouterItem, 'title' | 'icon'>
  active?: boolean
}

/** The built-in entries have animated icons, Apps have static ones. */
export function EntryIcon({ item: { title, icon }, active }: EntryIconProps) {
  const animation = navigationIconName(title)
  return animation ? <NavigationIcon name={animation} active={active} /> : <Icon icon={icon} width={20} />
}
