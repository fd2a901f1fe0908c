import { useState } from 'react'
import { useLocation } from 'react-router'
import { BaseStore } from '../../../../stores/frame/BaseStore.ts'
import type { RouterItem } from '../../../../stores/frame/navigationItems.ts'
import { RootStore } from '../../../../stores/RootStore.ts'

/** The entry whose page is on screen. The page may take a moment to show; a pressed entry counts at once. */
export function useActiveEntry(items: readonly RouterItem[]) {
  const location = useLocation()
  const base = RootStore.Get(BaseStore)
  const [pressed, setPressed] = useState<{ title: string; at: string }>()
  // Forgotten for good: Back returns to the place where it was pressed.
  if (pressed && pressed.at !== location.key) setPressed(undefined)
  return {
    active: items.find((item) =>
      pressed ? item.title === pressed.title : base.isSideBarActive(location, item),
    )?.title,
    activate(item: RouterItem) {
      setPressed({ title: item.title, at: location.key })
      base.currentRouter = item
    },
  }
}
