import { observer } from 'mobx-react-lite'
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react'
import { inlineKey, inlinePosition } from '../../platform/inlinePosition.ts'
import { touchScreen, useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { UserMenu } from '../userMenu/UserMenu.tsx'
import { SidebarList } from './entries/SidebarList.tsx'

const TagTree = onDemand(async () => (await import('./tags/TagTree.tsx')).TagTree)
const SidebarFooter = onDemand(async () => (await import('./SidebarFooter.tsx')).SidebarFooter)

interface DesktopSidebarProps {
  /** Called after every navigation from here. */
  onItemClick?: () => void
  /** While collapsed, the sidebar slides over the page when the pointer reaches the window's edge. */
  desktopHoverCollapse?: boolean
}

/** The navigation: a column beside the page, or the content of the drawer on phones. */
export const DesktopSidebar = observer(function DesktopSidebar({
  onItemClick,
  desktopHoverCollapse = false,
}: DesktopSidebarProps) {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  const isWide = useMediaQuery(wideScreen)
  const isTouch = useMediaQuery(touchScreen)
  const sidebar = useRef<HTMLElement>(null)
  const { isHovering, reveal, leave, hide } = useSidebarHoverIntent(sidebar)
  const areNotesShown = useFeedReady()
  const isFloating = isWide && desktopHoverCollapse && base.isSidebarCollapsed
  /** A finger never leaves it, and it would stay on top of the page that was asked for. */
  const onUsed = () => isTouch && hide()
  const onChosen = () => {
    onItemClick?.()
    onUsed()
  }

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
          <UserMenu onItemClick={onChosen} showOverlay={isWide && isHovering} />
          {/* Focus reveals the sidebar: one that hid when collapsed by keyboard would hide the focus too. */}
          {isWide ? (
            <SidebarToggle onFocus={reveal} onToggled={onUsed} />
          ) : (
            <SettingsButton onClick={onItemClick} />
          )}
        </div>
        <nav className="sidebar-content" aria-label={t('sidebar-customization')}>
          <SidebarList onItemClick={onChosen} />
          {areNotesShown && <TagTree onItemClick={onChosen} />}
        </nav>
        {areNotesShown && <SidebarFooter />}
      </div>
      {isWide && !base.isSidebarCollapsed && <ResizeStrip />}
    </aside>
  )
})

function SettingsButton({ onClick }: { onClick?: () => void }) {
  const navigate = usePageNavigate()
  return (
    <IconButton
      tooltip="settings"
      icon="hugeicons:settings-01"
      size={22}
      containerSize={40}
      classNames={{ base: 'text-muted' }}
      onClick={() => {
        onClick?.()
        void navigate('/settings')
      }}
    />
  )
}

interface SidebarToggleProps {
  onFocus: () => void
  onToggled: () => void
}

const SidebarToggle = observer(function SidebarToggle({ onFocus, onToggled }: SidebarToggleProps) {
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
      onClick={() => {
        base.toggleSidebar()
        onToggled()
      }}
    />
  )
})

const steps = new Map([
  ['ArrowLeft', -20],
  ['ArrowRight', 20],
])

const ResizeStrip = observer(function ResizeStrip() {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  return (
    // biome-ignore lint/a11y/useSemanticElements: an <hr> can be neither focused nor dragged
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
        base.sideBarWidth += steps.get(inlineKey(key)) ?? 0
      }}
    />
  )
})

type Exit = Pick<PointerEvent, 'clientX' | 'clientY'>

/** Whether the pointer left towards the page, and not out of the window. */
function leavesForPage({ clientX, clientY }: Exit, sidebar: Element) {
  const { top, width, bottom } = sidebar.getBoundingClientRect()
  return inlinePosition(clientX) >= width - 1 && clientY >= top && clientY <= bottom
}

/** Whether the collapsed sidebar is revealed. It hides after `delay` ms, in case the pointer only slipped over its edge. */
export function useSidebarHoverIntent(sidebar: RefObject<HTMLElement | null>, delay = 120) {
  const [isHovering, setHovering] = useState(false)
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const reveal = useCallback(() => {
    clearTimeout(hideTimer.current)
    setHovering(true)
  }, [])
  useEffect(() => {
    event.on('sidebar:hover-reveal', reveal)
    return () => {
      event.off('sidebar:hover-reveal', reveal)
      clearTimeout(hideTimer.current)
    }
  }, [reveal])

  useEffect(() => {
    if (!isHovering) return
    // Touch and keyboard send no pointerleave: hide when they continue in the page.
    const onUseOfPage = ({ type, target }: Event) => {
      const isInPage = target instanceof Element && target.closest('#page-wrap')
      // The focus event that revealed the sidebar arrives here too.
      if (isInPage && target.closest('[data-sidebar-reveal]')) return
      const isStillHere = type === 'focusin' && sidebar.current?.matches(':hover')
      if (isInPage && !isStillHere) setHovering(false)
    }
    document.addEventListener('pointerdown', onUseOfPage)
    document.addEventListener('focusin', onUseOfPage)
    return () => {
      document.removeEventListener('pointerdown', onUseOfPage)
      document.removeEventListener('focusin', onUseOfPage)
    }
  }, [isHovering, sidebar])

  return {
    isHovering,
    reveal,
    hide: () => setHovering(false),
    leave(exit: Exit) {
      if (!sidebar.current || !leavesForPage(exit, sidebar.current)) return
      hideTimer.current = setTimeout(() => setHovering(false), delay)
    },
  }
}
