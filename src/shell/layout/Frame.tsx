import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { MobileDrawer } from '../../ui/overlays/drawer/MobileDrawer.tsx'
import { movedByDrawer } from '../../ui/overlays/drawer/movedByDrawer.ts'
import { useFollower } from '../../ui/overlays/motion/useAnimatedNumber.ts'
import { Header } from '../header/Header.tsx'
import { AppContributionsSync } from './AppContributionsSync.tsx'
import { BottomBar } from './bottomBar/BottomBar.tsx'
import { DeferredGlobalWidgets } from './DeferredGlobalWidgets.tsx'
import { SidebarColumn } from './SidebarColumn.tsx'
import { DesktopSidebar } from './sidebar/DesktopSidebar.tsx'
import { useDrawer } from './useDrawer.ts'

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
