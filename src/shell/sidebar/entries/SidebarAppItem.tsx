import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { contributionRoutePath, isContributionRoute } from '../../../apps/contributions/contributionRoutes.ts'
import { opensNewTab } from '../../../platform/opensNewTab.ts'
import type { RememberedApp } from '../../../stores/frame/sidebarOrder.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'

interface SidebarAppItemProps {
  app: RememberedApp
  icon: ReactNode
  isDisabled: boolean
  onMoveToCenter?: () => void
  onItemClick?: () => void
}

export function SidebarAppItem({ app, icon, isDisabled, onMoveToCenter, onItemClick }: SidebarAppItemProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const moveLabel = t('move-to-app-center', { name: app.title })
  return (
    <>
      <PageLink
        to={contributionRoutePath(app)}
        draggable={false}
        className="sidebar-entry sidebar-entry-own sidebar-app"
        aria-current={isContributionRoute(pathname, app) ? 'page' : undefined}
        aria-disabled={isDisabled || undefined}
        onClick={(event) => {
          if (isDisabled) event.preventDefault()
          else if (!opensNewTab(event)) onItemClick?.()
        }}
      >
        <span className="sidebar-app-icon">{icon}</span>
        <bdi className="sidebar-entry-title">{app.title}</bdi>
      </PageLink>
      {onMoveToCenter && (
        <button
          type="button"
          className="row-handle sidebar-app-move"
          aria-label={moveLabel}
          title={moveLabel}
          onClick={onMoveToCenter}
        >
          <Icon icon="tabler:chevron-right" width={16} />
        </button>
      )}
    </>
  )
}
