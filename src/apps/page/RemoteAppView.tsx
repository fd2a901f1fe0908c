import './appPage.css'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useParams } from 'react-router'
import type { RemoteView, RemoteViewEvent } from '../../contracts/apps/remoteView/remoteView.ts'
import { useReloadOnline } from '../../platform/useReloadOnline.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { ViewBar } from '../customView/host/ViewBar.tsx'
import type { ArtifactResourceCache } from '../release/ArtifactResourceCache.ts'
import { RemoteViewRenderer } from '../remoteView/RemoteViewRenderer.tsx'
import { AppFailure } from './AppFailure.tsx'
import { ManageButton } from './ManageButton.tsx'
import { startRemoteApp } from './startRemoteApp.ts'
import { useAppTitle } from './useAppTitle.ts'

interface AppPage {
  status: 'loading' | 'ready' | 'error'
  view?: RemoteView
  direction: 'ltr' | 'rtl'
  title?: string
  cache?: ArtifactResourceCache
  releaseId?: string
  /** Whether the App was updated while running. Its page stays open, to keep typed text. */
  isOutdated?: boolean
  /** Increased when icons have loaded, to render the page again. */
  resources: number
}

const opening: AppPage = { status: 'loading', direction: 'ltr', resources: 0 }

interface RemoteAppViewProps {
  contributionKey: string
  /** The current release in the list of Apps. */
  releaseId?: string
  /** The key of the title in the App's texts. */
  titleKey?: string
  /** The record to show first. */
  launchEntityId?: string
}

/** The page of an App that runs as a worker. */
export function RemoteAppView({
  contributionKey,
  releaseId,
  titleKey = '',
  launchEntityId,
}: RemoteAppViewProps) {
  const { t, language } = useTranslation()
  const { appId = '' } = useParams()
  const queries = useQueryClient()
  const apps = useApi().appContribution.pathFilter()
  const [attempt, setAttempt] = useState(0)
  const [page, setPage] = useState(opening)
  const app = useRef<ReturnType<typeof startRemoteApp>>(null)
  const restart = () => setAttempt((count) => count + 1)

  const [listed, setListed] = useState(releaseId)
  if (releaseId !== listed) {
    setListed(releaseId)
    if (page.status !== 'ready') restart()
    else if (releaseId !== page.releaseId) setPage({ ...page, isOutdated: true })
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt restarts the App
  useEffect(() => {
    const change = (changes: Partial<AppPage>) => setPage((current) => ({ ...current, ...changes }))
    const toasts = RootStore.Get(ToastPlugin)
    setPage(opening)
    const started = startRemoteApp({
      contributionKey,
      titleKey,
      language,
      launchEntityId,
      onLocale: change,
      onRender: (view) => change({ view, status: 'ready' }),
      onResources: () => setPage((current) => ({ ...current, resources: current.resources + 1 })),
      onReady: () => change({ status: 'ready' }),
      onToast: (text) => toasts.success(text),
      onFailedAction: (text) => toasts.error(text),
      onUpdated: () => change({ isOutdated: true }),
      onFailure(error) {
        change({ status: 'error' })
        // The App may have been removed, disabled or updated. This updates the sidebar, and starts a new release.
        void queries.invalidateQueries(apps)
        toasts.error((error instanceof Error && error.message) || translations.t('operation-failed'))
      },
      async onRefused() {
        change({ status: 'loading' })
        // If the App was disabled or uninstalled elsewhere, its entry changes, and this view is replaced.
        await queries.invalidateQueries(apps)
        restart()
      },
    })
    app.current = started
    return started.end
  }, [contributionKey, titleKey, language, launchEntityId, attempt])

  useReloadOnline(page.status === 'error', restart)
  useAppTitle(page.title ?? '')

  async function tell(event: RemoteViewEvent) {
    const hasArrived = await app.current?.emit(event)
    if (!hasArrived) RootStore.Get(ToastPlugin).error(t('operation-failed'))
  }

  const { resolvedTheme } = useTheme()
  if (page.status === 'loading') return <LoadingIcon size={24} className="h-full w-full" />
  if (page.status === 'error') {
    return (
      <AppFailure onRetry={restart}>
        {/* An App that was uninstalled elsewhere can only be installed again. */}
        {!contributionKey && <ManageButton appId={appId} />}
      </AppFailure>
    )
  }
  const { view, cache, direction } = page
  return (
    <div className="app-place">
      <ScrollArea className="min-h-0 flex-1" fixMobileTopBar>
        <div className="app-page">
          <section>
            {view ? (
              <RemoteViewRenderer
                snapshot={view}
                onEvent={tell}
                mode={resolvedTheme === 'dark' ? 'dark' : 'light'}
                direction={direction}
                resolveResource={(id, kind) => cache?.resolve(id, kind)}
              />
            ) : (
              t('loading')
            )}
          </section>
        </div>
      </ScrollArea>
      {page.isOutdated && <ViewBar text={t('app-was-updated')} action={t('restart')} onAction={restart} />}
    </div>
  )
}
