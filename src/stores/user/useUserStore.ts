import { useEffect, useLayoutEffect } from 'react'
import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import type { Theme } from '../../ui/controls/theme/themeChoice.ts'
import { followSession } from './followSession.ts'
import { initializeSettings } from './initializeSettings.ts'

/** Shows the application as its user has set it, for as long as they are signed in. Mounted once, around all screens. */
export function useUserStore() {
  const { resolvedTheme, setTheme } = useTheme()
  useEffect(followSession, [])
  useLayoutEffect(() => initializeSettings(setTheme), [setTheme])

  useEffect(() => {
    updatePWAColor()
    updateNativeSystemBars(resolvedTheme).catch((error) => console.error('System bars not updated:', error))
  }, [resolvedTheme])
}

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
