import type { MarketplaceApp } from '../../contracts/apps/marketplace/marketplace.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { MarketplaceAppIcon } from '../widgets/MarketplaceAppIcon.tsx'
import { MarketplacePublisher } from '../widgets/MarketplacePublisher.tsx'
import { MarketplaceStatsLine } from '../widgets/MarketplaceStatsLine.tsx'

interface MarketplaceAppCardProps {
  app: MarketplaceApp
  /** The state of the user's installation, in lower case. */
  status?: string
  updateAvailable?: boolean
  activeVersion?: string
  onUninstall?: () => void
}

export function MarketplaceAppCard({
  app,
  status,
  updateAvailable = false,
  activeVersion,
  onUninstall,
}: MarketplaceAppCardProps) {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  const { appId, name, summary, version } = app
  const address = `/apps/${encodeURIComponent(appId)}`
  const open = () => void navigate(address)
  const isInstalled = status !== undefined && status !== 'uninstalled'
  return (
    <li className="app-card">
      <MarketplaceAppIcon appId={appId} iconUrl={app.media?.iconUrl} />
      <div className="app-card-text">
        <h3>
          {/* This link covers the whole card. */}
          <PageLink to={address} aria-label={`${name} · ${summary}`}>
            <bdi>{name}</bdi>
          </PageLink>
          {isInstalled && <span className="app-badge">{t(`marketplace-status-${status}`)}</span>}
          {updateAvailable && (
            <span className="app-badge" data-kind="update">
              {t('marketplace-update-available')}
            </span>
          )}
        </h3>
        <MarketplacePublisher publisher={app.publisher} version={version} />
        <p>
          <bdi className="block truncate">{summary}</bdi>
        </p>
        <MarketplaceStatsLine stats={app.stats} showComments={false} />
      </div>
      <div className="app-card-actions">
        {updateAvailable && (
          <Button
            size="sm"
            aria-label={t('marketplace-update-version', { current: activeVersion, latest: version })}
            startContent={<Icon icon="update" width={16} animationTrigger="hover" />}
            onClick={open}
          >
            {t('marketplace-action-update')}
          </Button>
        )}
        <BackAwareDropdown
          align="end"
          trigger={
            <Button size="icon" variant="ghost" aria-label={t('marketplace-details')}>
              <Icon icon="tabler:dots" width={18} />
            </Button>
          }
        >
          <DropdownMenuItem onClick={open}>
            <MenuItemLabel
              icon={<Icon icon={isInstalled ? 'settings' : 'info'} width={18} />}
              label={t(isInstalled ? 'marketplace-action-manage' : 'marketplace-details')}
            />
          </DropdownMenuItem>
          {isInstalled && onUninstall && (
            <DropdownMenuItem variant="destructive" onClick={onUninstall}>
              <MenuItemLabel icon={<Icon icon="trash" width={18} />} label={t('marketplace-uninstall')} />
            </DropdownMenuItem>
          )}
        </BackAwareDropdown>
      </div>
    </li>
  )
}
