import { deviceStorage } from '../../platform/deviceStorage.ts'
import type { RouterItem } from '../frame/navigationItems.ts'

interface OptionalItem {
  item: RouterItem
  /** The setting that switches the item on. */
  setting: 'mainModelId' | 'isUseQuenzoHub'
  /** Where the device remembers it, for a start without settings. */
  deviceKey: string
}

export const optionalItems: OptionalItem[] = [
  {
    item: { title: 'AI', href: '/ai', icon: 'hugeicons:ai-beautify' },
    setting: 'mainModelId',
    deviceKey: 'useAI',
  },
  {
    item: { title: 'hub', href: '/hub', icon: 'hugeicons:pacman-02' },
    setting: 'isUseQuenzoHub',
    deviceKey: 'hubEnabled',
  },
]

/** Whether the item is on. The device remembers what the settings say. */
export function isItemOn(setting: unknown, deviceKey: string): boolean {
  const remembered = deviceStorage.get(deviceKey)
  if (setting !== undefined && String(setting) !== remembered) deviceStorage.set(deviceKey, String(setting))
  return Boolean(setting ?? remembered === 'true')
}

/** The navigation with the item or without it. A built-in entry that leads to the same place stays. */
export function withItem(list: readonly RouterItem[], item: RouterItem, isOn: boolean): RouterItem[] {
  const others = list.filter(({ title, href }) => title !== item.title || href !== item.href)
  return isOn && !others.some(({ href }) => href === item.href) ? others.toSpliced(3, 0, item) : others
}
