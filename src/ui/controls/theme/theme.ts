import { deviceStorage } from '../../../platform/deviceStorage.ts'

export type Theme = 'dark' | 'light'
export type ThemeChoice = Theme | 'system'

const choiceKey = 'userTheme'
const lastThemeKey = 'quenzo:shown-theme'

/** The user's choice on this device. */
export function storedThemeChoice(): ThemeChoice | undefined {
  const stored = deviceStorage.get(choiceKey)
  return stored === 'dark' || stored === 'light' || stored === 'system' ? stored : undefined
}

export const storeThemeChoice = (choice: ThemeChoice) => deviceStorage.set(choiceKey, choice)

/** Sets the class of the root element, on which all colours depend. */
export function applyTheme(theme: Theme) {
  const { classList } = document.documentElement
  classList.toggle('dark', theme === 'dark')
  classList.toggle('light', theme === 'light')
  deviceStorage.set(lastThemeKey, theme)
}

/** Runs before the application loads, so that the dark theme does not flash white. */
export function applyLastTheme() {
  const theme = deviceStorage.get(lastThemeKey)
  if (theme === 'dark' || theme === 'light') applyTheme(theme)
}
