import { observer } from 'mobx-react-lite'
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { event } from '../../../transport/event.ts'
import { IconButton } from '../../../ui/controls/IconButton.tsx'
import { onDemand } from '../../../ui/controls/onDemand.tsx'
import { UserMenu } from '../userMenu/UserMenu.tsx'
import { SidebarList } from './entries/SidebarList.tsx'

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

/** Keeps the sidebar beside the page, or has it wait at the window's edge. */
const SidebarToggle = observer(function SidebarToggle({ onFocus }: { onFocus: () => void }) {
  const base = RootStore.Get(BaseStore)
  return (
    <IconButton
      tooltip={base.isSidebarCollapsed ? 'pin-sidebar' : 'collapse-sidebar'}
      icon="tabler:layout-sidebar"
      size={20}
      containerSize={36}
      classNames={{ base: 'text-muted' }}
      data-sidebar-toggle
      onFocus={onFocus}
      onClick={() => base.toggleSidebar()}
    />
  )
})

const steps = new Map([
  ['ArrowLeft', -20],
  ['ArrowRight', 20],
])

/** The sidebar's edge, which people drag. */
const ResizeStrip = observer(function ResizeStrip() {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a line between texts can be neither focused nor dragged
    <div
      role="separator"
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={t('sidebar-width')}
      aria-valuemin={200}
      aria-valuemax={400}
      aria-valuenow={base.sidebarWidth.value}
      className="sidebar-edge"
      data-resizing={base.isResizing || undefined}
      onMouseDown={(event) => base.startResizing(event)}
      onKeyDown={({ key }) => {
        base.sideBarWidth += steps.get(key) ?? 0
      }}
    />
  )
})

type Exit = Pick<PointerEvent, 'clientX' | 'clientY'>

/** To the left lies the window's edge, and what is beyond it: whoever goes there comes back. */
function leavesForPage({ clientX, clientY }: Exit, sidebar: Element) {
  const { top, right, bottom } = sidebar.getBoundingClientRect()
  return clientX >= right - 1 && clientY >= top && clientY <= bottom
}

/** Whether a collapsed sidebar shows itself. It stays a moment longer: a pointer may slip over its edge. */
export function useSidebarHoverIntent(sidebar: RefObject<HTMLElement | null>, delay = 120) {
  const [isHovering, setHovering] = useState(false)
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined)

  const reveal = useCallback(() => {
    clearTimeout(hiding.current)
    setHovering(true)
  }, [])
  useEffect(() => {
    event.on('sidebar:hover-reveal', reveal)
    return () => {
      event.off('sidebar:hover-reveal', reveal)
      clearTimeout(hiding.current)
    }
  }, [reveal])

  useEffect(() => {
    if (!isHovering) return
    // A finger never leaves, nor does the keyboard: they go on in the page.
    const goOn = ({ type, target }: Event) => {
      const isInPage = target instanceof Element && target.closest('#page-wrap')
      // The focus that has just revealed the sidebar comes by here too.
      if (isInPage && target.closest('[data-sidebar-reveal]')) return
      const isStillHere = type === 'focusin' && sidebar.current?.matches(':hover')
      if (isInPage && !isStillHere) setHovering(false)
    }
    document.addEventListener('pointerdown', goOn)
    document.addEventListener('focusin', goOn)
    return () => {
      document.removeEventListener('pointerdown', goOn)
      document.removeEventListener('focusin', goOn)
    }
  }, [isHovering, sidebar])

  return {
    isHovering,
    reveal,
    leave(exit: Exit) {
      if (!sidebar.current || !leavesForPage(exit, sidebar.current)) return
      hiding.current = setTimeout(() => setHovering(false), delay)
    },
  }
}
