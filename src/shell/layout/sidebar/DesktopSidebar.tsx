import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { onDemand } from '../../../ui/controls/onDemand.tsx'
import { UserMenu } from '../userMenu/UserMenu.tsx'
import { SidebarList } from './entries/SidebarList.tsx'
import { ResizeStrip } from './ResizeStrip.tsx'
import { SidebarToggle } from './SidebarToggle.tsx'
import { useSidebarHoverIntent } from './useSidebarHoverIntent.ts'

const TagTree = onDemand(async () => (await import('./tags/TagTree.tsx')).TagTree)

interface DesktopSidebarProps {
  /** Called after every navigation from here. */
  onItemClick?: () => void
  /** Collapsed, it waits at the window's edge and comes over the page when the pointer gets there. */
  desktopHoverCollapse?: boolean
}

/** The navigation column: beside the page, or in the phone's drawer. */
export const DesktopSidebar = observer(function DesktopSidebar({
  onItemClick,
  desktopHoverCollapse = false,
}: DesktopSidebarProps) {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  const isWide = useMediaQuery(wideScreen)
  const sidebar = useRef<HTMLElement>(null)
  const { isHovering, reveal, leave } = useSidebarHoverIntent(sidebar)
  const areNotesShown = useFeedReady()
  const isFloating = isWide && desktopHoverCollapse && base.isSidebarCollapsed

  return (
    <aside
      ref={sidebar}
      className="sidebar"
      data-floating={isFloating || undefined}
      data-revealed={isHovering || undefined}
      data-resizing={base.isDragging || undefined}
      style={isWide ? { width: base.sidebarWidth.value } : undefined}
      onPointerEnter={reveal}
      onPointerLeave={leave}
    >
      <div className="sidebar-body" inert={isFloating && !isHovering}>
        <div className="sidebar-head">
          <UserMenu onItemClick={onItemClick} showOverlay={isWide && isHovering} />
          {/* A sidebar that hid as it is collapsed would take the keyboard's place with it. */}
          {isWide && <SidebarToggle onFocus={reveal} />}
        </div>
        <nav className="sidebar-content" aria-label={t('sidebar-customization')}>
          <SidebarList onItemClick={onItemClick} />
          {areNotesShown && <TagTree onItemClick={onItemClick} />}
        </nav>
      </div>
      {isWide && !base.isSidebarCollapsed && <ResizeStrip />}
    </aside>
  )
})
