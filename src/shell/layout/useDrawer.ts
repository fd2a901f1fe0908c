import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { event } from '../../transport/event.ts'
import { useDrawerSwipe } from '../../ui/overlays/drawer/useDrawerSwipe.ts'
import { useAnimatedNumber } from '../../ui/overlays/motion/useAnimatedNumber.ts'
import { useWindowSwitch } from './useWindowSwitch.ts'

/** The state of the drawer that holds the sidebar of phones. */
export function useDrawer(isPhone: boolean) {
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
