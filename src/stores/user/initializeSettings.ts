import { compareStructural, reaction } from 'mobx'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { hasRequestedLanguage, normalizeLanguage } from '../../texts/language.ts'
import { translations } from '../../texts/translations.ts'
import type { ThemeChoice } from '../../ui/controls/theme/theme.ts'
import { BaseStore } from '../frame/BaseStore.ts'
import type { RouterItem } from '../frame/navigationItems.ts'
import { RootStore } from '../RootStore.ts'
import { appearanceOf, applyAppearance, applyLastAppearance } from './appearance.ts'
import { updateAppTitle } from './appTitle.ts'
import { UserStore } from './UserStore.ts'
import { readSettings, userSettings } from './userSettings.ts'

const isThemeChoice = (value: unknown): value is ThemeChoice =>
  value === 'dark' || value === 'light' || value === 'system'

/**
 * Loads the user's settings and applies them whenever they change. A reload that returns the same value does not apply it
 * again: it would undo what the user is just changing. Returns a cleanup function.
 */
export function initializeSettings(setTheme: (choice: ThemeChoice) => void) {
  const user = RootStore.Get(UserStore)
  const base = RootStore.Get(BaseStore)
  const immediately = { fireImmediately: true }

  applyLastAppearance(user.id)
  const disposers = [
    reaction(
      () => userSettings.value && appearanceOf(userSettings.value),
      (appearance) => appearance && applyAppearance(appearance, user.id),
      { ...immediately, equals: compareStructural },
    ),
    reaction(() => userSettings.value?.customTitle, updateAppTitle, immediately),
    reaction(
      () => userSettings.value?.language,
      (language) => {
        // The language in the address is for this visit.
        if (typeof language !== 'string' || !language || hasRequestedLanguage()) return
        if (normalizeLanguage(language) !== translations.language)
          void base.changeLanugage(translations, language)
      },
      immediately,
    ),
    reaction(
      () => userSettings.value?.theme,
      // Also if the device has stored it already: another window may have done so.
      (theme) => isThemeChoice(theme) && setTheme(theme),
      immediately,
    ),
    ...optionalItems.map(({ item, setting, deviceKey }) =>
      reaction(
        () => userSettings.value?.[setting],
        (value) => {
          base.routerList = withItem(base.routerList, item, isItemOn(value, deviceKey))
        },
        immediately,
      ),
    ),
  ]
  // Offline, the settings of the last visit stay.
  userSettings.call().catch(() => {})
  const readAgain = () => {
    if (document.visibilityState === 'visible' && userSettings.value) readSettings().catch(() => {})
  }
  window.addEventListener('focus', readAgain)
  document.addEventListener('visibilitychange', readAgain)
  return () => {
    window.removeEventListener('focus', readAgain)
    document.removeEventListener('visibilitychange', readAgain)
    for (const dispose of disposers) dispose()
  }
}

interface OptionalItem {
  item: RouterItem
  /** The setting that enables the item. */
  setting: 'mainModelId' | 'isUseQuenzoHub'
  /** Storage key of that setting's last value, used until the settings have loaded. */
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

/** Stores the setting on the device, or reads the stored value while there is none. */
function isItemOn(setting: unknown, deviceKey: string): boolean {
  const stored = deviceStorage.get(deviceKey)
  if (setting !== undefined && String(setting) !== stored) deviceStorage.set(deviceKey, String(setting))
  return Boolean(setting ?? stored === 'true')
}

/** Adds or removes an item. A built-in item with the same address is left alone. */
export function withItem(list: readonly RouterItem[], item: RouterItem, isOn: boolean): RouterItem[] {
  const others = list.filter(({ title, href }) => title !== item.title || href !== item.href)
  return isOn && !others.some(({ href }) => href === item.href) ? others.toSpliced(3, 0, item) : others
}
