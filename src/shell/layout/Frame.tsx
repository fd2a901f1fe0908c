import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLocation } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { pageAt } from '../../screens/pages.tsx'
import { takeArrival } from '../../session/screen/leavePage.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { event } from '../../transport/event.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { drawerTransform, MobileDrawer } from '../../ui/overlays/drawer/MobileDrawer.tsx'
import { useDrawerSwipe } from '../../ui/overlays/drawer/useDrawerSwipe.ts'
import { useAnimatedNumber, useAnimatedStyle } from '../../ui/overlays/motion/AnimatedNumber.ts'
import { BottomBar } from '../bottomBar/BottomBar.tsx'
import { DesktopSidebar } from '../sidebar/DesktopSidebar.tsx'
import { DeferredGlobalWidgets } from './DeferredGlobalWidgets.tsx'
import { focusPage } from './focusPage.ts'
import { Header } from './Header.tsx'
import { useWindowSwitch } from './useWindowSwitch.ts'

/** The chrome around a page: sidebar and header, or on phones drawer, header and bottom bar. */
export const Frame = observer(function Frame({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  const isPhone = !useMediaQuery(wideScreen)
  const drawer = useDrawer(isPhone)
  const closeDrawer = () => drawer.setOpen(false)
  /** The closing drawer gives the focus back to its button, where Space would open it again. */
  const leaveDrawer = () => {
    flushSync(closeDrawer)
    focusPage()
  }
  useEffect(() => {
    if (takeArrival() && document.activeElement === document.body) focusPage()
  }, [])

  return (
    <div
      id="outer-container"
      className="flex h-dvh overflow-clip bg-background text-foreground"
      data-desktop-platform={desktopShell()?.platform}
      data-mobile-platform={phonePlatform()}
      data-sidebar-collapsed={RootStore.Get(BaseStore).isSidebarCollapsed}
    >
      <DeferredGlobalWidgets />
      {isPhone ? (
        <MobileDrawer
          open={drawer.isOpen}
          dragging={drawer.dragging}
          offset={drawer.offset}
          onChange={drawer.setOpen}
        >
          <DesktopSidebar onItemClick={leaveDrawer} />
        </MobileDrawer>
      ) : (
        <SidebarColumn>
          <DesktopSidebar desktopHoverCollapse />
        </SidebarColumn>
      )}
      <div
        id="page-wrap"
        ref={useAnimatedStyle(drawer.offset, drawerTransform)}
        className="relative flex min-w-0 flex-1 flex-col"
      >
        <Header onSidebarToggle={() => drawer.setOpen(!drawer.isOpen)} />
        <ScrollArea
          className={classes('flex-1', !pageAt(pathname)?.isBehindBottomBar && 'pb-(--bottom-bar-room)')}
        >
          <main className="app-content h-full outline-none">{children}</main>
        </ScrollArea>
        {isPhone && <BottomBar onItemClick={closeDrawer} />}
      </div>
    </div>
  )
})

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

/** Pixels of the collapsed sidebar that stay visible, so that the pointer can reveal it. */
export const collapsedSidebarWidth = 18

function useDrawer(isPhone: boolean) {
  const { pathname, search } = useLocation()
  const [isOpen, setOpen] = useState(false)
  const offset = useAnimatedNumber()

  /** A guide points at something in the drawer, perhaps before its page is there. */
  const isHeldOpen = useRef(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: closes the drawer after every navigation
  useEffect(() => setOpen(isPhone && isHeldOpen.current), [pathname, isPhone])
  // biome-ignore lint/correctness/useExhaustiveDependencies: not when the window merely becomes narrow
  useEffect(() => {
    if (isPhone) RootStore.Get(BaseStore).collapseSidebar()
  }, [pathname, search])
  useEffect(() => {
    const close = () => setOpen(false)
    event.on('close-sidebar', close)
    return () => event.off('close-sidebar', close)
  }, [])
  useWindowSwitch('quenzo:onboarding-sidebar', (isWanted) => {
    isHeldOpen.current = isWanted
    if (isPhone) setOpen(isWanted)
  })

  const { dragging } = useDrawerSwipe({
    enabled: isPhone,
    open: isOpen,
    onChange: setOpen,
    offset,
  })
  return { isOpen, setOpen, offset, dragging }
}
