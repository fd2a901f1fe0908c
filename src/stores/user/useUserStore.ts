import { useEffect, useLayoutEffect } from 'react'
import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import type { Theme } from '../../ui/controls/theme/theme.ts'
import { initializeSettings } from './initializeSettings.ts'
import { subscribeToSession } from './subscribeToSession.ts'

/** Keeps session, settings and theme in sync while a user is signed in. Mounted once, in the layout. */
export function useUserStore() {
  const { resolvedTheme, setTheme } = useTheme()
  useEffect(subscribeToSession, [])
  useLayoutEffect(() => initializeSettings(setTheme), [setTheme])

  useEffect(() => {
    updatePWAColor()
    updateNativeSystemBars(resolvedTheme).catch((error) => console.error('System bars not updated:', error))
  }, [resolvedTheme])
}

const barColour = () =>
  getComputedStyle(document.documentElement).getPropertyValue('--secondbackground').trim()

/** Sets the colour of the browser's own bars to that of the page. */
export function updatePWAColor() {
  const colour = barColour()
  if (!colour) return
  for (const name of ['theme-color', 'apple-mobile-web-app-status-bar-style']) {
    document.querySelector(`meta[name="${name}"]`)?.setAttribute('content', colour)
  }
}

/** Android draws its system bars over the page, so their icons must contrast with the theme. */
export async function updateNativeSystemBars(theme: Theme) {
  if (phonePlatform() !== 'android') return
  const dark = theme === 'dark'
  await callPlugin('SystemBars', 'setStyle', { style: dark ? 'DARK' : 'LIGHT' })
  await callPlugin('QuenzoSystemBars', 'setAppearance', { dark, color: barColour() })
}
