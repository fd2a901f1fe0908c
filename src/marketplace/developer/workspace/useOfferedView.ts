import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { contributionIconName } from '../../../apps/contributions/contributionIcons.ts'
import { appWindows } from '../../../apps/windows/AppWindowStore.ts'
import { type RunningView, registerRunningView } from '../../../apps/windows/runningViews.ts'
import { registerHostSidebarItem } from '../../../stores/frame/hostSidebarItems.ts'
import { contributionSidebarKey } from '../../../stores/frame/sidebarOrder.ts'
import type { DevView } from './buildDevView.ts'

type TitledView = DevView & Required<Pick<RunningView, 'title'>>

/** Adds a build's view to the sidebar or the toolbar, as for an installed App. `isOpen` is for sidebar views. */
export function useOfferedView(view: TitledView | undefined, isReady: boolean) {
  const isInSidebar = view?.item.surface === 'sidebar'
  // Includes the surface, because an entry can move to another one.
  const key = view && `${view.item.surface} ${view.item.key}`
  const [isOpen, setOpen] = useState(false)
  const [lastKey, setLastKey] = useState<string>()
  // Opens a new sidebar view automatically.
  if (key !== lastKey) {
    setLastKey(key)
    setOpen(isInSidebar)
  }

  // A new build closes the previous one's window, so reopen it.
  const hadWindow = useRef(false)
  useEffect(() => {
    if (!view || !isReady) return
    const unregister = registerRunningView(view)
    const { key: windowKey } = view.item
    if (hadWindow.current) appWindows.show(windowKey)
    return () => {
      hadWindow.current = appWindows.open.has(windowKey)
      unregister()
    }
  }, [view, isReady])

  const open = useEffectEvent(() => setOpen(true))
  useEffect(() => {
    if (!view || !isInSidebar) return
    const { item, title } = view
    return registerHostSidebarItem({
      key: contributionSidebarKey(item),
      appId: item.appId,
      title,
      icon: contributionIconName(item.icon?.startsWith('custom:') ? {} : item),
      active: isOpen,
      ready: isReady,
      open: () => open(),
    })
  }, [view, isInSidebar, isOpen, isReady])

  return { isOpen, setOpen }
}
