import { useState } from 'react'
import {
  checkTargetCompatibility,
  HOST_VERSION,
  RUNTIME_API_VERSION,
} from '../../contracts/apps/manifest/targetCompatibility.ts'
import type { MarketplaceAppDetail } from '../../contracts/apps/marketplace/marketplace.ts'
import { whenNobodyWrites } from '../../platform/isWriting.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ConsentDialog } from '../consent/ConsentDialog.tsx'
import { useStageUpgrade } from '../installationMutations.ts'
import { useInstallationSummaries, useRefreshDetail } from '../marketplaceQueries.ts'
import { MarketplaceAppIcon } from '../widgets/MarketplaceAppIcon.tsx'
import { MarketplacePublisher } from '../widgets/MarketplacePublisher.tsx'
import { MarketplaceStatsLine } from '../widgets/MarketplaceStatsLine.tsx'
import { AppComments } from './AppComments.tsx'
import { AppDetails } from './AppDetails.tsx'
import { BackLink } from './BackLink.tsx'
import { type DetailAction, detailActionFor } from './detailActionFor.ts'
import { ManageDialog } from './ManageDialog.tsx'
import { useAwaitedExport } from './useAwaitedExport.ts'

const host = { hostVersion: HOST_VERSION, runtimeApiVersion: RUNTIME_API_VERSION }

/** The page of one App. */
export function AppListing({ detail }: { detail: MarketplaceAppDetail }) {
  const { t } = useTranslation()
  const { appId, releaseId, name, version } = detail
  const { data: summaries, isPending, isLoadingError, refetch } = useInstallationSummaries([appId])
  const installation = summaries?.find((summary) => summary.appId === appId)
  useAwaitedExport(appId, summaries !== undefined && !installation)
  const compatibility = checkTargetCompatibility(detail.manifest, 'web', host)
  const canRun = compatibility.compatible && !detail.isWithdrawn
  const action = detailActionFor(installation, releaseId, canRun)
  const [isManaging, setManaging] = useState(false)
  const [consent, setConsent] = useState<Consent>()
  const stage = useStageUpgrade()
  const refreshDetail = useRefreshDetail()

  const ask = (mode: Consent['mode']) =>
    setConsent({
      mode,
      isOpen: true,
      isFirstInstall: action === 'install',
      question: (consent?.question ?? 0) + 1,
    })

  async function update() {
    const toasts = RootStore.Get(ToastPlugin)
    try {
      const staged = await stage.mutateAsync({
        installationId: installation?.installationId ?? '',
        releaseId,
      })
      if (!staged.requiresConfirmation) return toasts.success(t('marketplace-updated'))
      // Such as a comment below.
      await whenNobodyWrites()
      ask('upgrade')
    } catch (error) {
      toasts.error((error instanceof Error && error.message) || t('operation-failed'))
      refreshDetail()
    }
  }

  function act() {
    if (action === 'manage') setManaging(true)
    else if (action === 'update') void update()
    else ask('install')
  }

  const versions = { current: installation?.activeVersion, latest: version }
  return (
    <div className="app-listing">
      <BackLink />
      <header className="listing-header">
        <MarketplaceAppIcon appId={appId} iconUrl={detail.media?.iconUrl} size={64} />
        <div className="app-card-text">
          <h1>
            <bdi>{name}</bdi>
            {action === 'update' && (
              <span className="app-badge" data-kind="update">
                {t('marketplace-update-available')}
              </span>
            )}
          </h1>
          <MarketplacePublisher publisher={detail.publisher} version={version} />
          <p>
            <bdi>{detail.summary}</bdi>
          </p>
          <MarketplaceStatsLine stats={detail.stats} />
        </div>
        <div className="listing-actions">
          <DetailMenu onManage={installation && (() => setManaging(true))} />
          {/* Pending until the installation is loaded, which decides the action. */}
          {isLoadingError ? (
            <Button onClick={() => void refetch()}>{t('retry')}</Button>
          ) : (
            <ActionButton action={action} isPending={isPending || stage.isPending} onClick={act} />
          )}
        </div>
      </header>
      {action === 'update' && (
        <div role="status" className="app-notice">
          <b>{t('marketplace-update-available')}</b>
          <span>{t('marketplace-update-version', versions)}</span>
        </div>
      )}
      {!compatibility.compatible && (
        <p role="alert" className="app-notice">
          {t(`marketplace-incompatible-${compatibility.reason}`)}
        </p>
      )}
      {!window.isSecureContext && (
        <p role="alert" className="app-notice">
          {t('app-needs-https')}
        </p>
      )}
      <AppDetails detail={detail} />
      <AppComments appId={appId} count={detail.stats.commentCount} />
      {consent && (
        <ConsentDialog
          key={consent.question}
          {...consent}
          detail={detail}
          installation={installation}
          onClose={() => setConsent({ ...consent, isOpen: false })}
        />
      )}
      <ManageDialog
        detail={detail}
        installation={installation}
        isOpen={isManaging}
        onClose={() => setManaging(false)}
      />
    </div>
  )
}

interface Consent {
  mode: 'install' | 'upgrade'
  isFirstInstall: boolean
  isOpen: boolean
  /** The dialog's key: a new number resets its selection. */
  question: number
}

interface ActionButtonProps {
  action: DetailAction
  isPending: boolean
  onClick: () => void
}

function ActionButton({ action, isPending, onClick }: ActionButtonProps) {
  const { t } = useTranslation()
  return (
    <AsyncButton
      variant="primary"
      disabled={action === 'unavailable'}
      isLoading={isPending}
      startContent={action === 'update' && <Icon icon="update" width={18} animationTrigger="hover" />}
      onClick={onClick}
    >
      {t(`marketplace-action-${action}`)}
    </AsyncButton>
  )
}

function DetailMenu({ onManage }: { onManage?: () => void }) {
  const { t } = useTranslation()
  const showDetails = () =>
    document.getElementById('marketplace-details')?.scrollIntoView({ behavior: 'smooth' })
  return (
    <BackAwareDropdown
      align="end"
      trigger={
        <Button size="icon" variant="ghost" aria-label={t('marketplace-details')}>
          <Icon icon="tabler:dots" width={18} />
        </Button>
      }
    >
      <DropdownMenuItem onClick={showDetails}>
        <MenuItemLabel icon={<Icon icon="info" width={18} />} label={t('marketplace-details')} />
      </DropdownMenuItem>
      {onManage && (
        <DropdownMenuItem onClick={onManage}>
          <MenuItemLabel icon={<Icon icon="settings" width={18} />} label={t('marketplace-action-manage')} />
        </DropdownMenuItem>
      )}
    </BackAwareDropdown>
  )
}
