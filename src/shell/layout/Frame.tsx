import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { useSyncAppUpdates } from '../../apps/useSyncAppUpdates.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { withScreen } from '../../screens/withScreen.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { useFetchingCount } from '../../stores/notes/useFetchingCount.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useApi } from '../../transport/api.tsx'
import { event } from '../../transport/event.ts'
import { classes } from '../../ui/controls/classes.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { MobileDrawer } from '../../ui/overlays/drawer/MobileDrawer.tsx'
import { movedByDrawer } from '../../ui/overlays/drawer/movedByDrawer.ts'
import { useDrawerSwipe } from '../../ui/overlays/drawer/useDrawerSwipe.ts'
import { useAnimatedNumber, useFollower } from '../../ui/overlays/motion/useAnimatedNumber.ts'
import { Header } from '../header/Header.tsx'
import { Bar } from './bottomBar/Bar.tsx'
import { DesktopSidebar } from './sidebar/DesktopSidebar.tsx'
import { useWindowSwitch } from './useWindowSwitch.ts'

/** These pages lie behind the bottom bar themselves. */
const reachesBottom = (path: string) => path === '/' || path === '/ai'

/** What surrounds every page: sidebar and header, or on phones drawer, header and bottom bar. */
export const Frame = observer(function Frame({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  const isPhone = !useMediaQuery(wideScreen)
  const drawer = useDrawer(isPhone)
  const closeDrawer = () => drawer.setOpen(false)

  return (
    <div
      id="outer-container"
      className="flex h-dvh overflow-hidden bg-background text-foreground"
      data-desktop-platform={desktopShell()?.platform}
      data-mobile-platform={phonePlatform()}
      data-sidebar-collapsed={RootStore.Get(BaseStore).isSidebarCollapsed}
    >
      <AppContributionsSync />
      <DeferredGlobalWidgets />
      {isPhone ? (
        <MobileDrawer
          open={drawer.isOpen}
          dragging={drawer.dragging}
          offset={drawer.offset}
          onChange={drawer.setOpen}
        >
          <DesktopSidebar onItemClick={closeDrawer} />
        </MobileDrawer>
      ) : (
        <SidebarColumn>
          <DesktopSidebar desktopHoverCollapse />
        </SidebarColumn>
      )}
      <div
        id="page-wrap"
        ref={useFollower(drawer.offset, movedByDrawer)}
        className="relative flex min-w-0 flex-1 flex-col"
      >
        <Header onSidebarToggle={() => drawer.setOpen(!drawer.isOpen)} />
        <ScrollArea className={classes('flex-1', !reachesBottom(pathname) && 'pb-(--bottom-bar-room)')}>
          <main className="app-content h-full">{children}</main>
        </ScrollArea>
        {isPhone && <BottomBar onItemClick={closeDrawer} />}
      </div>
    </div>
  )
})

const QuenzoRightClickMenu = onDemand(
  async () => (await import('../../feed/menu/QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

const CardTooltip = onDemand(async () => (await import('../../feed/card/CardTooltip.tsx')).CardTooltip)

const FullscreenNote = onDemand(
  async () => (await import('../../feed/fullscreen/FullscreenNote.tsx')).FullscreenNote,
)

/** What serves all pages from a place of its own. None of it is needed to show the first notes, which come before it. */
export const DeferredGlobalWidgets = () =>
  useFeedReady() && (
    <>
      <QuenzoRightClickMenu />
      <CardTooltip />
      <FullscreenNote />
    </>
  )

/** The room that the sidebar takes beside the page. */
const SidebarColumn = observer(function SidebarColumn({ children }: { children: ReactNode }) {
  const { isSidebarCollapsed, sideBarWidth, isDragging } = RootStore.Get(BaseStore)
  return (
    <div
      className={classes('relative shrink-0', !isDragging && 'transition-[width] duration-300 ease-out')}
      style={{ width: isSidebarCollapsed ? collapsedSidebarWidth : sideBarWidth }}
    >
      {children}
    </div>
  )
})

/** Pixels of a collapsed sidebar that stay in sight: the pointer finds it there. */
export const collapsedSidebarWidth = 18

/** Updates the user's Apps once a visit, when everything that they came for is on screen. */
export function AppContributionsSync() {
  const isFeedReady = useFeedReady()
  const isFetching = useFetchingCount() > 0
  const areAppsFetching = useFetchingCount(useApi().appContribution.pathFilter()) > 0
  const [hasAskedForApps, setAsked] = useState(false)
  if (areAppsFetching && !hasAskedForApps) setAsked(true)

  const { mutate, isIdle } = useSyncAppUpdates()
  const isDue = isIdle && isFeedReady && hasAskedForApps && !isFetching
  useEffect(() => {
    if (isDue) mutate()
  }, [isDue, mutate])
  return null
}

/** The user's own entries at the bottom of phones, unless they have switched the bar off. */
export const BottomBar = observer(function BottomBar({ onItemClick }: { onItemClick?: () => void }) {
  const location = useLocation()
  const base = RootStore.Get(BaseStore)
  const { config } = RootStore.Get(QuenzoStore)
  const items = withScreen(base.visibleMobileNavItems)
  if (config.value?.isHiddenMobileBar || items.length === 0) return null
  const active = items.find((item) => base.isSideBarActive(location, item))
  return <Bar items={items} active={active} onItemClick={onItemClick} />
})

/** The state of the drawer that holds the sidebar of phones. */
function useDrawer(isPhone: boolean) {
  const { pathname, search } = useLocation()
  const [isOpen, setOpen] = useState(false)
  const offset = useAnimatedNumber()

  // biome-ignore lint/correctness/useExhaustiveDependencies: people want to see the page that they have opened
  useEffect(() => setOpen(false), [pathname, isPhone])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a window made narrow for a moment keeps its sidebar's state
  useEffect(() => {
    if (isPhone) RootStore.Get(BaseStore).collapseSidebar()
  }, [pathname, search])
  useEffect(() => {
    const close = () => setOpen(false)
    event.on('close-sidebar', close)
    return () => event.off('close-sidebar', close)
  }, [])
  useWindowSwitch('quenzo:onboarding-sidebar', (isWanted) => isPhone && setOpen(isWanted))

  const { dragging } = useDrawerSwipe({
    enabled: isPhone && !pathname.startsWith('/settings'),
    open: isOpen,
    onChange: setOpen,
    offset,
  })
  return { isOpen, setOpen, offset, dragging }
}
