import { observer } from 'mobx-react-lite'
import { type ReactNode, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { type HostSidebarItem, useHostSidebarItems } from '../../../stores/frame/hostSidebarItems.ts'
import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { hostSidebarKey } from '../../../stores/frame/sidebarOrder.ts'
import { useFeedReady } from '../../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EntryIcon } from '../../../ui/icons/EntryIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import { motionTransition, transitionStyle } from '../../../ui/overlays/motion/motionTransition.ts'
import { RowAnnouncement, RowCard, RowDrag, RowHandle } from '../../../ui/sortable/rowParts.tsx'
import { useRowDrag } from '../../../ui/sortable/useRowDrag.ts'
import { useReducedMotionSnapshot } from '../../../ui/useReducedMotionSnapshot.ts'
import { SidebarAppItem } from './SidebarAppItem.tsx'
import { SidebarNavItem } from './SidebarNavItem.tsx'
import { useSidebarOrder } from './useSidebarOrder.ts'

interface Entry {
  title: string
  icon: ReactNode
  link: ReactNode
}

const ContributionIcon = onDemand(
  async () => (await import('../../../apps/contributions/ContributionIcon.tsx')).ContributionIcon,
)
const SidebarApps = onDemand(async () => (await import('../apps/SidebarApps.tsx')).SidebarApps)

/** Built-in entries and Apps, in the user's order. */
export const SidebarList = observer(function SidebarList({ onItemClick }: { onItemClick?: () => void }) {
  const { t } = useTranslation()
  const list = useRef<HTMLUListElement>(null)
  const isReady = useFeedReady(300)
  const base = RootStore.Get(BaseStore)
  const hosts = base.visibleSidebarItems
  const development = useHostSidebarItems()
  const { active, activate } = useActiveNavItem(hosts)

  const entries = new Map<string, Entry>()
  for (const item of hosts) {
    const open = () => {
      activate(item)
      onItemClick?.()
    }
    entries.set(hostSidebarKey(item.title), {
      title: t(item.title),
      icon: <EntryIcon item={item} />,
      link: <SidebarNavItem item={item} active={item.title === active} onActivate={open} />,
    })
  }
  for (const item of development) {
    const icon = <Icon icon={item.icon} width={20} />
    const open = () => {
      item.open()
      onItemClick?.()
    }
    const link = <DevAppSidebarItem item={{ ...item, open }} icon={icon} />
    entries.set(item.key, { title: item.title, icon, link })
  }

  const { order, apps, center, move, collapse } = useSidebarOrder({
    hostKeys: hosts.map(({ title }) => hostSidebarKey(title)),
    developmentKeys: development.map(({ key }) => key),
    isReady,
  })
  for (const [key, app] of Object.entries(base.rememberedSidebar.value.apps)) {
    if (entries.has(key)) continue
    const icon = isReady && <ContributionIcon item={apps?.get(key) ?? app} />
    const link = (
      <SidebarAppItem
        app={app}
        icon={icon}
        isDisabled={apps?.get(key)?.enabled === false}
        onMoveToCenter={collapse && (() => collapse(key, true))}
        onItemClick={onItemClick}
      />
    )
    entries.set(key, { title: app.title, icon, link })
  }
  // A new App appears together with its title.
  const keys = order.filter((key) => entries.has(key))
  const { rowProps, step, moved, ...drag } = useRowDrag({ siblingsOf: () => keys, onMove: move })

  return (
    <>
      <ul ref={list} className="sidebar-list">
        {/* The key skips the animation when the order changes. */}
        {active && <ActivePill key={keys.join()} place={keys.indexOf(hostSidebarKey(active))} />}
        {keys.map((key) => {
          const entry = entries.get(key)
          return (
            <li key={key} className="sidebar-row" {...rowProps(key)}>
              {entry?.link}
              <RowHandle label={`${entry?.title} · ${t('drag-to-reorder')}`} onStep={(by) => step(key, by)} />
            </li>
          )
        })}
      </ul>
      <div className={center.length > 0 ? 'sidebar-row sidebar-app-center' : undefined}>
        {isReady && (
          <SidebarApps
            list={list}
            apps={apps}
            listed={keys}
            center={center}
            remembered={base.rememberedSidebar.value.apps}
            onRestore={collapse && ((key) => collapse(key, false))}
            onItemClick={onItemClick}
          />
        )}
      </div>
      <RowAnnouncement moved={moved} name={entries.get(moved?.key ?? '')?.title} />
      {isReady && (
        <RowDrag
          list={list}
          keys={keys}
          activation="handle"
          card={(key) => {
            const entry = entries.get(key)
            return entry && <RowCard icon={entry.icon} title={entry.title} />
          }}
          {...drag}
        />
      )}
    </>
  )
})

interface DevAppSidebarItemProps {
  item: HostSidebarItem
  icon: ReactNode
}

/** An App under development, with a dot for its state. */
export function DevAppSidebarItem({ item: { title, active, ready, open }, icon }: DevAppSidebarItemProps) {
  return (
    <button
      type="button"
      className="sidebar-entry sidebar-entry-own"
      aria-current={active ? 'page' : undefined}
      onClick={open}
    >
      {icon}
      <bdi className="sidebar-entry-title sidebar-entry-built">{title}</bdi>
      <span className={`sidebar-entry-status ${ready ? 'text-success' : 'text-warning'}`} />
    </button>
  )
}

/** From one entry to the next. The text size changes their height. */
const pitch = '(2.5rem + 2px)'

function ActivePill({ place }: { place: number }) {
  const reducedMotion = useReducedMotionSnapshot()
  return (
    <li
      aria-hidden="true"
      className="sidebar-pill"
      style={{
        translate: `0 calc(${place} * ${pitch})`,
        ...transitionStyle(motionTransition('responsive', { reducedMotion })),
      }}
    />
  )
}

/** The entry of the current page. A clicked entry is active at once, before its page has rendered. */
function useActiveNavItem(items: readonly RouterItem[]) {
  const location = useLocation()
  const base = RootStore.Get(BaseStore)
  const [pressed, setPressed] = useState<{ title: string; at: string }>()
  // Reset rather than compared: Back returns to the location of the click.
  if (pressed && pressed.at !== location.key) setPressed(undefined)
  return {
    active: items.find((item) =>
      pressed ? item.title === pressed.title : base.isSideBarActive(location, item),
    )?.title,
    activate(item: RouterItem) {
      setPressed({ title: item.title, at: location.key })
      base.currentRouter = item
    },
  }
}
