import { reaction } from 'mobx'
import { useEffect } from 'react'
import { desktopShell } from '../../platform/desktopShell.ts'
import { normalizeTextSelectionToolbar } from './normalizeTextSelectionToolbar.ts'
import { storedDesktopSettings } from './storedDesktopSettings.ts'

/** Sends the settings of the selection toolbar to the desktop application, at the start and after each change. */
export function TextSelectionConfigSync() {
  useEffect(() => {
    let lastSent = ''
    return reaction(
      () => storedDesktopSettings()?.textSelectionToolbar,
      async (stored) => {
        if (!stored) return
        const settings = normalizeTextSelectionToolbar(stored)
        const text = JSON.stringify(settings)
        if (text === lastSent) return
        lastSent = text
        await desktopShell()
          ?.configureTextSelection?.(settings)
          .catch(() => {
            lastSent = ''
          })
      },
      { fireImmediately: true },
    )
  }, [])
  return null
}
