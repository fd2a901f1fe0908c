import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { useSyncAppUpdates } from '../../apps/useSyncAppUpdates.ts'
import { CommentRequests } from '../../notes/comments/CommentRequests.tsx'
import { NoteEditTimeDialog } from '../../notes/dialogs/ShowEditTimeModel.tsx'
import { closeNoteMenu, noteMenu } from '../../notes/menu/noteMenu.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { idleTime } from '../../platform/idleTime.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { FullscreenEditor } from '../../screens/fullscreenPreload.ts'
import { pageAt } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { useFeedReady, useFetchingCount } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useApi } from '../../transport/api.tsx'
import { event } from '../../transport/event.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { drawerTransform, MobileDrawer } from '../../ui/overlays/drawer/MobileDrawer.tsx'
import { useDrawerSwipe } from '../../ui/overlays/drawer/useDrawerSwipe.ts'
import { useAnimatedNumber, useAnimatedStyle } from '../../ui/overlays/motion/AnimatedNumber.ts'
import { BottomBar } from '../bottomBar/BottomBar.tsx'
import { DesktopSidebar } from '../sidebar/DesktopSidebar.tsx'
import { Header } from './Header.tsx'
import { useWindowSwitch } from './useWindowSwitch.ts'

/** The chrome around a page: sidebar and header, or on phones drawer, header and bottom bar. */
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
        ref={useAnimatedStyle(drawer.offset, drawerTransform)}
        className="relative flex min-w-0 flex-1 flex-col"
      >
        <Header onSidebarToggle={() => drawer.setOpen(!drawer.isOpen)} />
        <ScrollArea
          className={classes('flex-1', !pageAt(pathname)?.isBehindBottomBar && 'pb-(--bottom-bar-room)')}
        >
          <main className="app-content h-full">{children}</main>
        </ScrollArea>
        {isPhone && <BottomBar onItemClick={closeDrawer} />}
      </div>
    </div>
  )
})

const QuenzoRightClickMenu = onDemand(
  async () => (await import('../../notes/menu/QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

const CardTooltip = onDemand(async () => (await import('../../notes/card/CardTooltip.tsx')).CardTooltip)

const FullscreenNote = onDemand(async () => {
  const { FullscreenNote } = await import('../../feed/fullscreen/FullscreenNote.tsx')
  await FullscreenEditor.preload()
  return FullscreenNote
})

const QuenzoMultiSelectPop = onDemand(
  async () => (await import('../../feed/selection/QuenzoMultiSelectPop.tsx')).QuenzoMultiSelectPop,
)

/** Widgets of the whole application. They load after the first notes, which need none of them. */
export const DeferredGlobalWidgets = observer(function DeferredGlobalWidgets() {
  const notes = RootStore.Get(QuenzoStore)
  const closeFullscreen = () => {
    notes.fullscreenEditorNoteId = null
  }
  const isFeedReady = useFeedReady()
  useEffect(() => {
    if (isFeedReady) void idleTime().then(NoteEditTimeDialog.whenLoaded)
  }, [isFeedReady])
  return (
    isFeedReady && (
      <>
        <QuenzoRightClickMenu isOpen={noteMenu.get().isOpen} onOpenChange={closeNoteMenu} />
        <CardTooltip />
        <FullscreenNote isOpen={notes.fullscreenEditorNoteId !== null} onOpenChange={closeFullscreen} />
        <QuenzoMultiSelectPop />
        <CommentRequests />
      </>
    )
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

/** Updates the user's Apps once a visit, as soon as no other request is running. */
export function AppContributionsSync() {
  const isFeedReady = useFeedReady()
  const isFetching = useFetchingCount() > 0
  const areAppsFetching = useFetchingCount(useApi().appContribution.pathFilter()) > 0
  const [areAppsRequested, setRequested] = useState(false)
  if (areAppsFetching && !areAppsRequested) setRequested(true)

  const { mutate, isIdle } = useSyncAppUpdates()
  const isDue = isIdle && isFeedReady && areAppsRequested && !isFetching
  useEffect(() => {
    if (isDue) mutate()
  }, [isDue, mutate])
  return null
}

function useDrawer(isPhone: boolean) {
  const { pathname, search } = useLocation()
  const [isOpen, setOpen] = useState(false)
  const offset = useAnimatedNumber()

  // biome-ignore lint/correctness/useExhaustiveDependencies: closes the drawer after every navigation
  useEffect(() => setOpen(false), [pathname, isPhone])
  // biome-ignore lint/correctness/useExhaustiveDependencies: not when the window merely becomes narrow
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
    enabled: isPhone,
    open: isOpen,
    onChange: setOpen,
    offset,
  })
  return { isOpen, setOpen, offset, dragging }
}
