import { observer } from 'mobx-react-lite'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { IconButton } from '../../../ui/controls/IconButton.tsx'

/** Keeps the sidebar beside the page, or has it wait at the window's edge. */
export const SidebarToggle = observer(function SidebarToggle({ onFocus }: { onFocus: () => void }) {
  const base = RootStore.Get(BaseStore)
  return (
    <IconButton
      tooltip={base.isSidebarCollapsed ? 'pin-sidebar' : 'collapse-sidebar'}
      icon="tabler:layout-sidebar"
      size={20}
      containerSize={36}
      classNames={{ base: 'text-muted' }}
      data-sidebar-toggle
      onFocus={onFocus}
      onClick={() => base.toggleSidebar()}
    />
  )
})
