import '../marketplace.css'
import './list.css'
import { useEffect } from 'react'
import type { InstallationSummary } from '../../contracts/apps/marketplace/installation.ts'
import type { MarketplaceApp } from '../../contracts/apps/marketplace/marketplace.ts'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyAnimatedIcon } from '../../ui/icons/IconlyAnimatedIcon.tsx'
import { useUninstallApp } from '../installationMutations.ts'
import { useInstallationSummaries, useMarketplaceList, usePendingUpdates } from '../marketplaceQueries.ts'
import { LoadFailure } from '../widgets/LoadFailure.tsx'
import { LoadMore } from '../widgets/LoadMore.tsx'
import { MarketplaceAppCard } from './MarketplaceAppCard.tsx'
import { useUpdateAll } from './useUpdateAll.ts'

/** The list of all Apps in the marketplace. */
export function AppsPage() {
  const { t, language } = useTranslation()
  const list = useMarketplaceList({ locale: language, target: 'web' })
  const apps = list.data?.pages.flatMap(({ items }) => items) ?? []
  const { data: summaries = [] } = useInstallationSummaries(apps.map(({ appId }) => appId))
  const installations = new Map(summaries.map((summary) => [summary.appId, summary]))

  const { isPending } = list
  // On pages with notes, the feed does this.
  useEffect(() => {
    if (!isPending) markFirstScreenShown()
  }, [isPending])

  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="marketplace-page">
        <header>
          <h1>{t('marketplace-title')}</h1>
          <p>{t('marketplace-subtitle')}</p>
          <PageLink to="/apps/developer" className="button mt-3" data-variant="secondary" data-size="sm">
            <Icon icon="terminal" width={16} />
            {t('developer-entry')}
          </PageLink>
        </header>
        <section aria-label={t('marketplace-title')}>
          <div className="marketplace-bar">
            <h2>{t('marketplace-platform-web')}</h2>
            <UpdateAllButton />
            <span className="marketplace-count">{apps.length}</span>
          </div>
          <AppList list={list} apps={apps} installations={installations} />
        </section>
        <LoadMore list={list} />
      </div>
    </ScrollArea>
  )
}

function UpdateAllButton() {
  const { t } = useTranslation()
  const count = usePendingUpdates().data?.length ?? 0
  const { progress, updateAll } = useUpdateAll()
  if (count === 0 && !progress) return null
  return (
    <AsyncButton size="sm" isLoading={progress !== undefined} onClick={() => void updateAll(count)}>
      {progress
        ? t('marketplace-update-all-progress', { ...progress })
        : t('marketplace-update-all', { count })}
    </AsyncButton>
  )
}

interface AppListProps {
  list: ReturnType<typeof useMarketplaceList>
  apps: MarketplaceApp[]
  installations: ReadonlyMap<string, InstallationSummary>
}

function AppList({ list, apps, installations }: AppListProps) {
  const { t } = useTranslation()
  const { mutate } = useUninstallApp()

  function uninstall(installationId: string) {
    if (!window.confirm(`${t('marketplace-uninstall')}？`)) return
    const onSuccess = () => void RootStore.Get(ToastPlugin).success(t('marketplace-uninstalled'))
    mutate({ installationId, mode: 'retain' }, { onSuccess })
  }

  if (list.isPending) return <LoadingIcon size={24} className="marketplace-notice" />
  if (!list.data) return <LoadFailure onRetry={() => void list.refetch()} />
  if (apps.length === 0) {
    return (
      <div className="marketplace-notice">
        <IconlyAnimatedIcon name="actions/plugin" width={28} height={28} playOnInteraction={false} />
        <p>{t('marketplace-empty')}</p>
      </div>
    )
  }
  return (
    <ul className="app-grid">
      {apps.map((app) => {
        const installation = installations.get(app.appId)
        const isKept = installation !== undefined && installation.state !== 'UNINSTALLED'
        return (
          <MarketplaceAppCard
            key={app.appId}
            app={app}
            status={installation?.state.toLowerCase()}
            updateAvailable={isKept && installation.activeReleaseId !== app.releaseId}
            activeVersion={installation?.activeVersion}
            onUninstall={isKept ? () => uninstall(installation.installationId) : undefined}
          />
        )
      })}
    </ul>
  )
}
