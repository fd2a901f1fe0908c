import { useCompanionDialog } from '../../companion/useCompanion.ts'
import { confirmSignOut } from '../../people/confirmSignOut.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { withScreen } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import type { RouterItem } from '../../stores/frame/navigationItems.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { signOutUser } from '../../transport/session/auth.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { useHomepage } from './useHomepage.ts'

/** No item of the navigation leads to this page. */
const dailyReview: RouterItem = { title: 'daily-review', href: '/review', icon: 'tabler:cards' }

/** For users without a public blog. */
const blogSettings: RouterItem = { title: 'blog-settings', href: '/blog-settings', icon: 'document' }

/** On phones, where the settings open with their list. */
const ownSettings: RouterItem[] = [
  { title: 'basic-information', href: '/settings?tab=basic', icon: 'user' },
  { title: 'appearance-and-language', href: '/settings?tab=prefer', icon: 'settings' },
]

/** On wide screens, where the menu has no other way into the settings. */
const noticeSettings: RouterItem = {
  title: 'notification-settings',
  href: '/settings?tab=notifications',
  icon: 'tabler:bell-cog',
}

interface UserMenuEntry {
  id: string
  label: string
  /** Below the label. */
  description?: string
  icon: string
  run: () => void
}

/** The user menu offers the pages that the sidebar hides. Call it in an observer. */
export function useUserMenuEntries(onItemClick?: () => void) {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  const base = RootStore.Get(BaseStore)
  const isPhone = !useMediaQuery(wideScreen)
  const { username, isPublic } = useHomepage()
  const { open: openCompanions } = useCompanionDialog()

  function open(item: RouterItem) {
    onItemClick?.()
    void navigate(item.href)
  }

  async function signOut() {
    onItemClick?.()
    if (await confirmSignOut()) await signOutUser()
  }

  const hidden = base.routerList.filter(
    ({ title, hiddenSidebar }) => hiddenSidebar || base.isSidebarHidden(title),
  )
  const entriesOf = (items: RouterItem[]): UserMenuEntry[] =>
    withScreen(items).map((item) => ({
      id: item.title,
      label: t(item.title),
      icon: item.icon,
      run: () => open(item),
    }))
  const homepage: UserMenuEntry = {
    id: 'my-homepage',
    label: t('my-homepage'),
    description: username && `@${username}`,
    icon: 'tabler:notebook',
    run: () => (isPublic ? openHomepage() : open(blogSettings)),
  }
  function openHomepage() {
    onItemClick?.()
    window.open(`/@${encodeURIComponent(username)}`, '_blank', 'noopener,noreferrer')
  }
  const companions: UserMenuEntry = {
    id: 'companions',
    label: t('companions'),
    icon: 'solar:paw-bold',
    run: () => {
      onItemClick?.()
      openCompanions()
    },
  }
  const places = [
    ...entriesOf(isPhone ? ownSettings : []),
    homepage,
    companions,
    ...entriesOf([...hidden, dailyReview, ...(isPhone ? [] : [noticeSettings])]),
  ]
  const logout: UserMenuEntry = {
    id: 'logout',
    label: t('logout'),
    icon: 'hugeicons:logout-05',
    run: () => void signOut(),
  }
  return { places, logout }
}
