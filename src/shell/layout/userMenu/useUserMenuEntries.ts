import { useNavigate } from 'react-router'
import { withScreen } from '../../../screens/withScreen.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { signOutUser } from '../../../transport/auth.ts'
import { whenOverlaysIdle } from '../../../ui/controls/back/OverlayBackManager.ts'

interface UserMenuEntry {
  /** Tells it from the others. */
  id: string
  label: string
  icon: string
  run: () => void
}

/**
 * What the user menu leads to. Each entry waits until the menu is gone: the step back that closes a menu would undo
 * the navigation. Call it in an observer: people hide entries of the sidebar, and find them here.
 */
export function useUserMenuEntries(onItemClick?: () => void) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const base = RootStore.Get(BaseStore)

  async function open(item: RouterItem) {
    onItemClick?.()
    await whenOverlaysIdle()
    navigate(item.href)
  }

  async function signOut() {
    await signOutUser()
    onItemClick?.()
  }

  const hidden = base.routerList.filter(
    ({ title, hiddenSidebar }) => hiddenSidebar || base.isSidebarHidden(title),
  )
  const places: UserMenuEntry[] = withScreen(hidden).map((item) => ({
    id: item.title,
    label: t(item.title),
    icon: item.icon,
    run: () => void open(item),
  }))
  const logout: UserMenuEntry = {
    id: 'logout',
    label: t('logout'),
    icon: 'hugeicons:logout-05',
    run: () => void signOut(),
  }
  return { places, logout }
}
