import { deviceStorage } from '../../../platform/deviceStorage.ts'
import type { Theme } from './themeChoice.ts'

const memory = 'quenzo:shown-theme'

/** Marks the page: every colour follows from its class. */
export function showTheme(theme: Theme) {
  const { classList } = document.documentElement
  classList.toggle('dark', theme === 'dark')
  classList.toggle('light', theme === 'light')
  deviceStorage.set(memory, theme)
}

/** Begins a page load with the colours that the last one ended with: a dark application would flash white. */
export function showLastTheme() {
  const theme = deviceStorage.get(memory)
  if (theme === 'dark' || theme === 'light') showTheme(theme)
}
