import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

const holdDrawer = (isOpen: boolean) =>
  window.dispatchEvent(new CustomEvent('quenzo:onboarding-sidebar', { detail: isOpen }))

/**
 * Expands a collapsed sidebar for a guide, without saving that. `hasDrawer` also opens the drawer that replaces the
 * sidebar on phones and covers the page. Returns a cleanup function.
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
