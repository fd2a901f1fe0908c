import './navigation.css'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { useContributionLayout, useSetContributionLayout } from '../../stores/frame/appContributions.ts'
import { alwaysShown, BaseStore } from '../../stores/frame/BaseStore.ts'
import { maxMobileItems, type RouterItem } from '../../stores/frame/navigationItems.ts'
import { withHostOrder } from '../../stores/frame/sidebarOrder.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { EntryIcon } from '../../ui/icons/EntryIcon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { type Move, moveRow } from '../../ui/sortable/rowOrder.ts'
import { SortableRows } from '../../ui/sortable/SortableRows.tsx'
import { saveWithToast } from '../savePreference.ts'
import { NavItemToggleRow } from './NavItemToggleRow.tsx'
import { reorderMobileNavItems } from './reorderMobileNavItems.ts'

/** Visibility and order of the entries in the sidebar and the bottom bar. */
export const SidebarCustomizationSettings = observer(function SidebarCustomizationSettings() {
  const { t } = useTranslation()
  const base = RootStore.Get(BaseStore)
  const saveSidebarOrder = useSaveSidebarOrder()
  const sidebar = base.orderedSidebarItems
  const bottomBar = base.orderedMobileNavItems
  const count = bottomBar.filter(({ title }) => base.isMobileNavVisible(title)).length

  return (
    <SettingsCard
      icon="tabler:layout-sidebar"
      title={t('sidebar-customization')}
      description={t('sidebar-customization-desc')}
    >
      <SettingsSection
        title={t('desktop-sidebar')}
        description={joinSentences(t('sidebar-order-location'), t('hidden-on-this-device'))}
      >
        <SettingsRow
          rightContent={
            <Switch
              label={t('use-hub')}
              hint={t('use-hub-description')}
              isOn={userSettings.value?.isUseQuenzoHub === true}
              onChange={(isOn) => saveWithToast('isUseQuenzoHub', isOn)}
            />
          }
        />
        <SortableItems items={sidebar} onMove={(titles, move) => saveSidebarOrder(moveRow(titles, move))}>
          {(item) => (
            <NavItemToggleRow
              item={item}
              label={t(item.title)}
              selected={!base.isSidebarHidden(item.title)}
              disabled={item.title === alwaysShown}
              onToggle={() => base.toggleSidebarHidden(item.title)}
            />
          )}
        </SortableItems>
      </SettingsSection>
      <SettingsSection
        title={t('mobile-bottom-navigation')}
        description={[
          t('mobile-bottom-navigation-desc'),
          t('mobile-ai-navigation-edge-only'),
          t('this-device-only'),
        ].reduce(joinSentences)}
      >
        <p role="status" className="nav-count">
          {t('mobile-bottom-navigation-limit', { count })}
        </p>
        <SortableItems
          items={bottomBar}
          onMove={(titles, move) => {
            const { order, side } = reorderMobileNavItems(titles, move)
            base.setMobileNavOrder(order, side)
          }}
        >
          {(item) => {
            const selected = base.isMobileNavVisible(item.title)
            return (
              <NavItemToggleRow
                item={item}
                label={t(item.title)}
                hint={item.title === 'ai' ? t('mobile-ai-navigation-edge-hint') : undefined}
                selected={selected}
                disabled={!selected && count >= maxMobileItems}
                onToggle={() => base.toggleMobileNavItem(item.title)}
              />
            )
          }}
        </SortableItems>
      </SettingsSection>
      <Button
        size="sm"
        className="self-start"
        onClick={() => {
          base.resetSidebarCustomization()
          // The service takes an empty order for none, and other devices would keep theirs.
          saveSidebarOrder(base.orderedSidebarItems.map(({ title }) => title))
        }}
      >
        {t('reset-to-default')}
      </Button>
    </SettingsCard>
  )
})

/** Saves on the device too: the sidebar uses that order until the service has responded. */
function useSaveSidebarOrder() {
  const { data, refetch } = useContributionLayout('sidebar')
  const saveLayout = useSetContributionLayout()
  return async (titles: readonly string[]) => {
    RootStore.Get(BaseStore).setSidebarOrder(titles)
    // Otherwise the service's order would replace this one as soon as it has loaded.
    const layout = data ?? (await refetch()).data
    if (!layout) return
    const order = titles.length > 0 ? withHostOrder(layout.order, titles) : []
    saveLayout({ target: 'web', surface: 'sidebar', order, collapsed: layout.collapsed })
  }
}

interface SortableItemsProps {
  items: readonly RouterItem[]
  /** Called with the titles in the order before the move. */
  onMove: (titles: string[], move: Move) => void
  children: (item: RouterItem) => ReactNode
}

/** An observer, as `children` reads which items are hidden. */
const SortableItems = observer(function SortableItems({ items, onMove, children }: SortableItemsProps) {
  const { t } = useTranslation()
  const rows = items.map((item) => ({
    key: item.title,
    label: t(item.title),
    icon: <EntryIcon item={item} />,
    content: children(item),
  }))
  return <SortableRows rows={rows} onMove={onMove} />
})
