import { compareStructural, reaction } from 'mobx'
import { normalizeLanguage } from '../../texts/language.ts'
import { translations } from '../../texts/translations.ts'
import { rememberedTheme, type ThemeChoice } from '../../ui/controls/theme/themeChoice.ts'
import { BaseStore } from '../frame/BaseStore.ts'
import { QuenzoStore } from '../notes/QuenzoStore.ts'
import { RootStore } from '../RootStore.ts'
import { lookOf, showLastLook, showLook } from './look.ts'
import { isItemOn, optionalItems, withItem } from './optionalItems.ts'
import { UserStore } from './UserStore.ts'
import { updateAppTitle } from './updateAppTitle.ts'

const isThemeChoice = (value: unknown): value is ThemeChoice =>
  value === 'dark' || value === 'light' || value === 'system'

/**
 * Loads the user's settings, and shows them now and whenever they change: a value that is set again stays as it is,
 * so that what the user has just chosen is not undone. Answers the function that ends this.
 */
export function initializeSettings(setTheme: (choice: ThemeChoice) => void) {
  const { config } = RootStore.Get(QuenzoStore)
  const user = RootStore.Get(UserStore)
  const base = RootStore.Get(BaseStore)
  const now = { fireImmediately: true }

  showLastLook(user.id)
  const followers = [
    reaction(
      () => config.value && lookOf(config.value),
      (look) => look && showLook(look, user.id),
      { ...now, equals: compareStructural },
    ),
    reaction(() => config.value?.customTitle, updateAppTitle, now),
    reaction(
      () => config.value?.language,
      (language) => {
        if (typeof language !== 'string' || !language) return
        if (normalizeLanguage(language) !== translations.language)
          void base.changeLanugage(translations, language)
      },
      now,
    ),
    reaction(
      () => config.value?.theme,
      (theme) => {
        if (isThemeChoice(theme) && theme !== rememberedTheme()) setTheme(theme)
      },
      now,
    ),
    ...optionalItems.map(({ item, setting, deviceKey }) =>
      reaction(
        () => config.value?.[setting],
        (value) => {
          base.routerList = withItem(base.routerList, item, isItemOn(value, deviceKey))
        },
        now,
      ),
    ),
  ]
  // Without connection the device's own memory serves.
  config.call().catch(() => {})
  return () => {
    for (const end of followers) end()
  }
}
