import { useEffect, useEffectEvent, useState } from 'react'
import { useReloadOnline } from '../../../platform/useReloadOnline.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import { loadCustomView, type OpenedView, type ViewItem, type ViewSettings } from './loadCustomView.ts'

type ViewState =
  { status: 'loading' | 'error' | 'overloaded' } | ({ status: 'ready'; language: string } & OpenedView)

/** Identifies a view regardless of its release. */
const placeOf = ({ installationId, target, viewId }: ViewItem) => [installationId, target, viewId].join(' ')

/**
 * Loads a view. It isn't reloaded when its App is updated or the theme or language changes, because typed text would be
 * lost.
 */
export function useCustomView(
  item: ViewItem,
  loaded?: LoadedCustomView,
  settings: Omit<ViewSettings, 'theme' | 'locale'> = {},
) {
  const { language } = useTranslation()
  const theme = useTheme().resolvedTheme === 'dark' ? 'dark' : 'light'
  const [attempt, setAttempt] = useState(0)
  const [view, setView] = useState<ViewState>({ status: 'loading' })
  const open = useEffectEvent(async () => ({
    ...(await loadCustomView(opened, loaded, { ...settings, theme, locale: language })),
    language,
  }))

  const [opened, setOpened] = useState(item)
  const isSamePlace = placeOf(opened) === placeOf(item)
  const isOutdated = view.status === 'ready' && !loaded && isSamePlace && opened.releaseId !== item.releaseId
  if (opened !== item && !isOutdated) setOpened(item)
  const { installationId, releaseId, target, viewId } = opened
  const { launchIntent, launchEntityId } = settings
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these needs a new document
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
  }, [installationId, releaseId, target, viewId, launchIntent, launchEntityId, loaded, attempt])

  /** Loads the view again, with the latest release and in the current language. */
  function retry() {
    setOpened(item)
    setAttempt((count) => count + 1)
  }
  useReloadOnline(view.status === 'error', retry)

  const isInOtherLanguage = view.status === 'ready' && view.language !== language
  return {
    view,
    /** The text that says why the user may want to restart the view. */
    restartReason: isOutdated ? 'marketplace-updated' : isInOtherLanguage && 'app-language-changes',
    retry,
    /** Closes the view before it freezes the page. */
    stop: () => setView({ status: 'overloaded' }),
  }
}
