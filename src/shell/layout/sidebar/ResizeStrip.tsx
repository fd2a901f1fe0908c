import { observer } from 'mobx-react-lite'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'

const steps = new Map([
  ['ArrowLeft', -20],
  ['ArrowRight', 20],
])

/** The sidebar's edge, which people drag. */
export const ResizeStrip = observer(function ResizeStrip() {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a line between texts can be neither focused nor dragged
    <div
      role="separator"
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={t('sidebar-width')}
      aria-valuemin={200}
      aria-valuemax={400}
      aria-valuenow={base.sidebarWidth.value}
      className="sidebar-edge"
      data-resizing={base.isResizing || undefined}
      onMouseDown={(event) => base.startResizing(event)}
      onKeyDown={({ key }) => {
        base.sideBarWidth += steps.get(key) ?? 0
      }}
    />
  )
})
