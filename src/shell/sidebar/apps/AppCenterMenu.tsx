import './appCenter.css'
import { useState } from 'react'
import { useLocation } from 'react-router'
import { ContributionIcon } from '../../../apps/contributions/ContributionIcon.tsx'
import { contributionRoutePath, isContributionRoute } from '../../../apps/contributions/contributionRoutes.ts'
import { useContributionTitle } from '../../../apps/contributions/useContributionTitle.ts'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import { opensNewTab } from '../../../platform/opensNewTab.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { contributionSidebarKey } from '../../../stores/frame/sidebarOrder.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverContent, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'

interface AppCenterMenuProps {
  items: readonly AppContribution[]
  onRestore: (key: string) => void
  onItemClick?: () => void
}

/** The Apps that the user has moved out of the list. */
export function AppCenterMenu({ items, onRestore, onItemClick }: AppCenterMenuProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const isWide = useMediaQuery(wideScreen)
  const [isOpen, setOpen] = useState(false)
  const isCurrent = items.some((item) => isContributionRoute(pathname, item))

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
        side={isWide ? 'right' : 'bottom'}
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
              onRestore={() => onRestore(contributionSidebarKey(item))}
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
  item: AppContribution
  onRestore: () => void
  onNavigate: () => void
}

function AppCenterItem({ item, onRestore, onNavigate }: AppCenterItemProps) {
  const { t } = useTranslation()
  const title = useContributionTitle(item)
  const restoreLabel = t('move-back-to-sidebar', { name: title })
  return (
    <li className="app-center-item">
      <PageLink
        to={contributionRoutePath(item)}
        draggable={false}
        className="app-center-link"
        aria-disabled={!item.enabled || undefined}
        onClick={(event) => {
          if (!item.enabled) event.preventDefault()
          else if (!opensNewTab(event)) onNavigate()
        }}
      >
        <ContributionIcon item={item} />
        <span className="sidebar-entry-title">{title}</span>
      </PageLink>
      <button
        type="button"
        className="app-center-restore"
        aria-label={restoreLabel}
        title={restoreLabel}
        onClick={onRestore}
      >
        <Icon icon="tabler:chevron-left" width={16} />
      </button>
    </li>
  )
}
