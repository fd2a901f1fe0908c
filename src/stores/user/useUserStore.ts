import { useEffect, useLayoutEffect } from 'react'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { followSession } from './followSession.ts'
import { initializeSettings } from './initializeSettings.ts'
import { updateNativeSystemBars, updatePWAColor } from './systemBars.ts'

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
