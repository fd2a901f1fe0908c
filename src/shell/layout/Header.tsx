import { observer } from 'mobx-react-lite'
import { useLocation } from 'react-router'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { pageAt } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { online } from '../../stores/state/online.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { HeaderSearchBar } from '../search/HeaderSearchBar.tsx'
import { RandomWalkButton } from './RandomWalkButton.tsx'

const ViewOptions = onDemand(async () => (await import('../listTools/ViewOptions.tsx')).ViewOptions)
const AppToolbar = onDemand(async () => (await import('../listTools/AppToolbar.tsx')).AppToolbar)

interface HeaderProps {
  /** Toggles the drawer of phones. */
  onSidebarToggle: () => void
}

/** The page's title and tools. On phones it is transparent and floats over the page. */
export const Header = observer(function Header({ onSidebarToggle }: HeaderProps) {
  const { t } = useTranslation()
  const isPhone = !useMediaQuery(wideScreen)
  const base = RootStore.Get(BaseStore)
  const isFeedReady = useFeedReady()
  const { pathname } = useLocation()
  const hasViewOptions = isFeedReady && pageAt(pathname)?.hasViewOptions === true
  const revealSidebar = () => event.emit('sidebar:hover-reveal')
  const pinSidebar = () => {
    base.toggleSidebar()
    // This button unmounts, and the focus would fall back to the start of the page.
    document.querySelector<HTMLElement>('[data-sidebar-toggle]')?.focus()
  }

  return (
    <header className="app-header">
      {isPhone && (
        <IconButton
          tooltip="show-sidebar"
          icon="tabler:layout-sidebar"
          size={22}
          containerSize={40}
          onClick={onSidebarToggle}
        />
      )}
      {!isPhone && base.isSidebarCollapsed && (
        <IconButton
          tooltip="show-sidebar"
          icon="tabler:layout-sidebar"
          size={20}
          containerSize={36}
          data-sidebar-reveal
          onPointerEnter={revealSidebar}
          onFocus={revealSidebar}
          onClick={pinSidebar}
        />
      )}
      <h1 className="app-header-title">{t(base.currentTitle)}</h1>
      {hasViewOptions && <ViewOptions />}
      <OfflineBadge />
      <div className="app-header-tools">
        <HeaderSearchBar isPc={!isPhone} />
        {isPhone && (
          <IconButton
            tooltip="search"
            icon="lets-icons:search"
            size={22}
            containerSize={40}
            onClick={() => event.emit('open-global-search')}
          />
        )}
        <RandomWalkButton />
        {/* Keeps its place, so that the search button does not move when the menu has loaded. */}
        {isPhone && (
          <div className="size-11">
            {isFeedReady && <AppToolbar includeMobileUtilities includeViewOptions={hasViewOptions} />}
          </div>
        )}
      </div>
    </header>
  )
})

/** The live region is always mounted: screen readers don't announce text that arrives together with its region. */
const OfflineBadge = observer(function OfflineBadge() {
  const { t } = useTranslation()
  return (
    <span role="status" className="shrink-0 font-medium text-sm text-warning">
      {!online.value && (
        <span className="flex items-center gap-2 max-md:ms-2">
          <span className="size-2 animate-pulse rounded-full bg-current" />
          {t('offline-status')}
        </span>
      )}
    </span>
  )
})
