import type { MouseEvent } from 'react'
import { preloadAppRoute } from '../../../../screens/routePreload.ts'
import type { RouterItem } from '../../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { PageLink } from '../../../../ui/controls/PageLink.tsx'
import { featureKeyForPath } from '../../../root/featureKeyForPath.ts'
import { useFeatureExposure } from '../../useFeatureExposure.ts'
import { EntryIcon } from './EntryIcon.tsx'

interface SidebarNavItemProps {
  item: RouterItem
  active: boolean
  /** The entry's page opens here, not in another tab. */
  onActivate: () => void
}

/** The guided tour points at these entries. */
const tourTargets = new Map([
  ['/', 'quenzo-nav'],
  ['/notes', 'notes-nav'],
])

const opensElsewhere = ({ ctrlKey, metaKey, shiftKey, altKey }: MouseEvent) =>
  ctrlKey || metaKey || shiftKey || altKey

/** A way to one of the client's own pages. */
export function SidebarNavItem({ item, active, onActivate }: SidebarNavItemProps) {
  const { t } = useTranslation()
  const { title, href } = item
  const exposure = useFeatureExposure(featureKeyForPath(href), 'sidebar')
  const preload = () => void preloadAppRoute(href)

  return (
    <PageLink
      ref={exposure.ref}
      to={href}
      draggable={false}
      className="sidebar-entry"
      aria-current={active ? 'page' : undefined}
      data-onboarding-target={tourTargets.get(href)}
      onPointerEnter={preload}
      onFocus={preload}
      onTouchStart={preload}
      onClick={(event) => {
        exposure.onClick()
        if (!opensElsewhere(event)) onActivate()
      }}
    >
      <EntryIcon item={item} active={active} />
      <span className="sidebar-entry-title">{t(title)}</span>
    </PageLink>
  )
}
