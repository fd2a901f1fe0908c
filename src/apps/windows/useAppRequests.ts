import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { openToolbarView } from './openToolbarView.ts'
import type { RunningView } from './runningViews.ts'

/** Opens Apps that are requested by other Apps. */
export function useAppRequests(views: readonly RunningView[]) {
  const { language } = useTranslation()
  const open = useEffectEvent((event: Event) => {
    const appId: unknown = event instanceof CustomEvent && event.detail?.appId
    const view = views.find(({ item }) => item.appId === appId)
    if (view) void openToolbarView(view, language)
  })
  useEffect(() => {
    const listen = (event: Event) => open(event)
    window.addEventListener('quenzo:open-toolbar-app', listen)
    return () => window.removeEventListener('quenzo:open-toolbar-app', listen)
  }, [])
}
