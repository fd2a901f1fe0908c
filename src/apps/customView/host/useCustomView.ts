import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import { loadCustomView, type OpenedView, type ViewItem, type ViewSettings } from './loadCustomView.ts'

type ViewState = { status: 'loading' | 'error' | 'overloaded' } | ({ status: 'ready' } & OpenedView)

/** Opens a view, and opens it anew in another language or theme. */
export function useCustomView(
  item: ViewItem,
  loaded?: LoadedCustomView,
  settings: Omit<ViewSettings, 'theme' | 'locale'> = {},
) {
  const { language } = useTranslation()
  const theme = useTheme().resolvedTheme === 'dark' ? 'dark' : 'light'
  const [attempt, setAttempt] = useState(0)
  const [view, setView] = useState<ViewState>({ status: 'loading' })
  const open = useEffectEvent(() => loadCustomView(item, loaded, { ...settings, theme, locale: language }))

  const { installationId, releaseId, target, viewId } = item
  const { launchIntent, launchEntityId } = settings
  // biome-ignore lint/correctness/useExhaustiveDependencies: any of these needs another document.
  useEffect(() => {
    let isOpen = true
    const change = (state: ViewState) => isOpen && setView(state)
    setView({ status: 'loading' })
    open().then(
      (opened) => change({ status: 'ready', ...opened }),
      (error) => {
        console.warn('The view could not open:', error)
        change({ status: 'error' })
      },
    )
    return () => {
      isOpen = false
    }
  }, [
    installationId,
    releaseId,
    target,
    viewId,
    launchIntent,
    launchEntityId,
    loaded,
    language,
    theme,
    attempt,
  ])

  return {
    view,
    retry: () => setAttempt((count) => count + 1),
    /** Takes the view away before it freezes the page. */
    stop: () => setView({ status: 'overloaded' }),
  }
}
