import { opensNewTab } from '../../../platform/opensNewTab.ts'
import { featureKeyForPath, preloadAppRoute } from '../../../screens/pages.tsx'
import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { EntryIcon } from '../../../ui/icons/EntryIcon.tsx'
import { useFeatureExposure } from '../../layout/useFeatureExposure.ts'

interface SidebarNavItemProps {
  item: RouterItem
  active: boolean
  /** Not called for clicks that open another tab. */
  onActivate: () => void
}

/** Targets of the guided tour. */
const tourTargets = new Map([
  ['/', 'quenzo-nav'],
  ['/notes', 'notes-nav'],
])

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
        if (!opensNewTab(event)) onActivate()
      }}
    >
      <EntryIcon item={item} active={active} />
      <span className="sidebar-entry-title">{t(title)}</span>
    </PageLink>
  )
}
