import { observer } from 'mobx-react-lite'
import { useLocation } from 'react-router'
import { withScreen } from '../../../screens/withScreen.ts'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { Bar } from './Bar.tsx'

/** The user's own entries at the bottom of phones, unless they have switched the bar off. */
export const BottomBar = observer(function BottomBar({ onItemClick }: { onItemClick?: () => void }) {
  const location = useLocation()
  const base = RootStore.Get(BaseStore)
  const { config } = RootStore.Get(QuenzoStore)
  const items = withScreen(base.visibleMobileNavItems)
  if (config.value?.isHiddenMobileBar || items.length === 0) return null
  const active = items.find((item) => base.isSideBarActive(location, item))
  return <Bar items={items} active={active} onItemClick={onItemClick} />
})
