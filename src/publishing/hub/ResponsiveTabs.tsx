import type { ReactNode } from 'react'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ScrollableTabs } from './ScrollableTabs.tsx'

interface Tab {
  key: string
  title: string
  icon: string
  /** Shown in place of the icon. */
  avatar?: string
}

interface ResponsiveTabsProps {
  items: readonly Tab[]
  selectedKey: string
  onSelectionChange: (key: string) => void
  /** The content of the selected tab. */
  children: ReactNode
}

/** Tabs beside their content, or above it in narrow windows. */
export function ResponsiveTabs({ items, selectedKey, onSelectionChange, children }: ResponsiveTabsProps) {
  const isNarrow = useMediaQuery('(width <= 768px)')
  const tabs = items.map(({ key, title, icon, avatar }) => (
    <button
      key={key}
      type="button"
      role="tab"
      aria-selected={key === selectedKey}
      onClick={() => onSelectionChange(key)}
    >
      {avatar ? (
        <UserAvatar account={{ id: '', name: title, image: avatar }} withoutName size={18} />
      ) : (
        <Icon icon={icon} width={18} />
      )}
      <span>{title}</span>
    </button>
  ))
  return (
    <div className="responsive-tabs">
      {isNarrow ? (
        <ScrollableTabs key={items.length}>{tabs}</ScrollableTabs>
      ) : (
        <div role="tablist" aria-orientation="vertical">
          {tabs}
        </div>
      )}
      <div role="tabpanel">{children}</div>
    </div>
  )
}
