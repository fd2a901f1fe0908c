import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import type { Theme } from '../../ui/controls/theme/themeChoice.ts'

const barColour = () =>
  getComputedStyle(document.documentElement).getPropertyValue('--secondbackground').trim()

/** Continues the page's colour in the bars that browsers draw around it. */
export function updatePWAColor() {
  const colour = barColour()
  if (!colour) return
  for (const name of ['theme-color', 'apple-mobile-web-app-status-bar-style']) {
    document.querySelector(`meta[name="${name}"]`)?.setAttribute('content', colour)
  }
}

/** Android draws its bars over the page: their signs must stand out from the theme. */
export async function updateNativeSystemBars(theme: Theme) {
  if (phonePlatform() !== 'android') return
  const dark = theme === 'dark'
  await callPlugin('SystemBars', 'setStyle', { style: dark ? 'DARK' : 'LIGHT' })
  await callPlugin('QuenzoSystemBars', 'setAppearance', { dark, color: barColour() })
}
