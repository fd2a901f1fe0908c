import { observer } from 'mobx-react-lite'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { online } from '../../stores/online.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { IconButton } from '../../ui/controls/IconButton.tsx'

interface HeaderProps {
  /** Opens the phone's drawer, and closes it. */
  onSidebarToggle: () => void
}

/** Names the page and holds its tools. On phones it floats over the page, which shines through between them. */
export const Header = observer(function Header({ onSidebarToggle }: HeaderProps) {
  const { t } = useTranslation()
  const isPhone = !useMediaQuery(wideScreen)
  const base = RootStore.Get(BaseStore)
  const reveal = () => event.emit('sidebar:hover-reveal')
  const pin = () => {
    base.toggleSidebar()
    // This button goes. Without another place the keyboard would begin again at the top of the page.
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
          onPointerEnter={reveal}
          onFocus={reveal}
          onClick={pin}
        />
      )}
      <h1 className="app-header-title">{t(base.currentTitle)}</h1>
      <OfflineBadge />
    </header>
  )
})

/** The frame's one sign that the connection is gone. The region stays, or screen readers would miss the text in it. */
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
