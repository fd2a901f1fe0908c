import type { RouterItem } from '../../../../stores/frame/navigationItems.ts'
import { Icon } from '../../../../ui/icons/Icon.tsx'
import { navigationIconName } from '../../../../ui/icons/iconTables.ts'
import { NavigationIcon } from '../../../../ui/icons/NavigationIcon.tsx'

interface EntryIconProps {
  item: Pick<RouterItem, 'title' | 'icon'>
  active?: boolean
}

/** Entries that lead to a page of the client move their icon. */
export function EntryIcon({ item: { title, icon }, active }: EntryIconProps) {
  const animation = navigationIconName(title)
  return animation ? <NavigationIcon name={animation} active={active} /> : <Icon icon={icon} width={20} />
}
