import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

const holdDrawer = (isOpen: boolean) =>
  window.dispatchEvent(new CustomEvent('quenzo:onboarding-sidebar', { detail: isOpen }))

/**
 * Expands a collapsed sidebar, in memory only, so that a guide has something to point at. `hasDrawer` also opens the drawer
 * that phones have in its place, which covers the page. Returns a cleanup function.
 */
export function revealSidebar(hasDrawer: boolean): () => void {
  const { sidebarCollapsed } = RootStore.Get(BaseStore)
  sidebarCollapsed.value = false
  if (hasDrawer) holdDrawer(true)
  return () => {
    sidebarCollapsed.load()
    if (hasDrawer) holdDrawer(false)
  }
}
