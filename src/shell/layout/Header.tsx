import { observer } from 'mobx-react-lite'
import { useLocation } from 'react-router'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { type HeaderButton, type HeaderButtonProps, headerButtons } from '../../screens/headerButtons.tsx'
import { pageAt } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { online } from '../../stores/state/online.ts'
import { listedTag } from '../../stores/tags/listedTag.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useCode } from '../../ui/onDemand.tsx'
import { HeaderSearchBar } from '../search/HeaderSearchBar.tsx'
import { useFrameParts } from './useFrameParts.ts'

interface HeaderProps {
  /** Toggles the drawer of phones. */
  onSidebarToggle: () => void
}

/** The page's title and tools. On phones it is transparent and floats over the page. */
export const Header = observer(function Header({ onSidebarToggle }: HeaderProps) {
  const { t } = useTranslation()
  const isPhone = !useMediaQuery(wideScreen)
  const base = RootStore.Get(BaseStore)
  const { pathname, search } = useLocation()
  const address = new URLSearchParams(search)
  const tag = listedTag(noteListKeyOf(pathname, address), address)
  const page = { page: pageAt(pathname), title: t(base.currentTitle), isPhone }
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
      {/* Announces that another page has opened, or that the list has other notes. */}
      <div aria-live="polite" className="contents">
        {/* With a new key, the title is also announced when the tag goes. */}
        <h1 key={tag} className="app-header-title">
          <HeaderTitle {...page} />
        </h1>
        {/* On phones nothing else says that the list has only the notes with this tag, and no menu leads to all notes. */}
        {tag && (
          <PageLink to={pathname} title={t('show-all')} className="app-header-tag">
            <bdi>#{isPhone ? tag.split('/').at(-1) : tag}</bdi>
            <Icon icon="ph:x-bold" width={12} />
          </PageLink>
        )}
      </div>
      <HeaderButtons place="beside-title" {...page} />
      <OfflineBadge />
      <div className="app-header-tools">
        <HeaderButtons place="before-search" {...page} />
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
        <HeaderButtons place="end" {...page} />
      </div>
    </header>
  )
})

const useHeaderButtons = (place: HeaderButton['place'], isPhone: boolean) =>
  useFrameParts(headerButtons).filter(
    (button) => button.place === place && button.only !== (isPhone ? 'wide' : 'phone'),
  )

/** The plain title, or what a feature shows in its place. */
function HeaderTitle(props: HeaderButtonProps) {
  const Title = useHeaderButtons('title', props.isPhone)[0]?.component
  const isLoaded = useCode(Title, {})
  return Title && isLoaded ? <Title {...props} /> : props.title
}

function HeaderButtons({ place, ...props }: HeaderButtonProps & Pick<HeaderButton, 'place'>) {
  const isFeedReady = useFeedReady()
  return useHeaderButtons(place, props.isPhone).map(({ name, component: Button }) => (
    // Each has its place before it loads, so that the others don't move.
    <div key={name} className="header-button">
      {isFeedReady && <Button {...props} />}
    </div>
  ))
}

/** The live region is always mounted: screen readers don't announce text that arrives together with its region. */
const OfflineBadge = observer(function OfflineBadge() {
  const { t } = useTranslation()
  return (
    <span role="status" className="offline-badge">
      {!online.value && (
        <span>
          <span className="animate-pulse" />
          {t('offline-status')}
        </span>
      )}
    </span>
  )
})
