import './appCenter.css'
import { useState } from 'react'
import { useLocation } from 'react-router'
import { ContributionIcon } from '../../../apps/contributions/ContributionIcon.tsx'
import { contributionRoutePath, isContributionRoute } from '../../../apps/contributions/contributionRoutes.ts'
import { opensNewTab } from '../../../platform/opensNewTab.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { RememberedApp } from '../../../stores/frame/sidebarOrder.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'

interface CenteredApp {
  key: string
  app: RememberedApp
  isDisabled: boolean
}

interface AppCenterMenuProps {
  items: readonly CenteredApp[]
  onRestore?: (key: string) => void
  onItemClick?: () => void
}

/** The Apps that the user has moved out of the list. */
export function AppCenterMenu({ items, onRestore, onItemClick }: AppCenterMenuProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const isWide = useMediaQuery(wideScreen)
  const [isOpen, setOpen] = useState(false)
  const isCurrent = items.some(({ app }) => isContributionRoute(pathname, app))

  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        openOnHover
        delay={0}
        closeDelay={120}
        className="sidebar-entry sidebar-entry-own"
        aria-current={isCurrent || undefined}
      >
        <Icon icon="solar:widget-5-linear" width={20} />
        <span className="sidebar-entry-title">{t('app-center')}</span>
        <Icon icon="tabler:chevron-right" width={16} />
      </PopoverTrigger>
      <PopoverContent
        className="app-center"
        aria-label={t('app-center')}
        side={isWide ? 'inline-end' : 'bottom'}
        align="start"
        sideOffset={6}
        initialFocus={false}
        finalFocus={false}
      >
        <ul>
          {items.map((item) => (
            <AppCenterItem
              key={item.key}
              item={item}
              onRestore={onRestore && (() => onRestore(item.key))}
              onNavigate={() => {
                setOpen(false)
                onItemClick?.()
              }}
            />
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  )
}

interface AppCenterItemProps {
  item: CenteredApp
  onRestore?: () => void
  onNavigate: () => void
}

function AppCenterItem({ item: { app, isDisabled }, onRestore, onNavigate }: AppCenterItemProps) {
  const { t } = useTranslation()
  const restoreLabel = t('move-back-to-sidebar', { name: app.title })
  return (
    <li className="app-center-item">
      <PageLink
        to={contributionRoutePath(app)}
        draggable={false}
        className="app-center-link"
        aria-disabled={isDisabled || undefined}
        onClick={(event) => {
          if (isDisabled) event.preventDefault()
          else if (!opensNewTab(event)) onNavigate()
        }}
      >
        <ContributionIcon item={app} />
        <bdi className="sidebar-entry-title">{app.title}</bdi>
      </PageLink>
      {onRestore && (
        <button
          type="button"
          className="app-center-restore"
          aria-label={restoreLabel}
          title={restoreLabel}
          onClick={onRestore}
        >
          <Icon icon="tabler:chevron-left" width={16} />
        </button>
      )}
    </li>
  )
}
