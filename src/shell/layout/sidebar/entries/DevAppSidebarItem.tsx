import type { ReactNode } from 'react'
import type { HostSidebarItem } from './hostSidebarItems.ts'

interface DevAppSidebarItemProps {
  item: HostSidebarItem
  icon: ReactNode
}

/** An App that its developer tries out, with a dot that says whether it runs. */
export function DevAppSidebarItem({ item: { title, active, ready, open }, icon }: DevAppSidebarItemProps) {
  return (
    <button
      type="button"
      className="sidebar-entry sidebar-entry-own"
      aria-current={active ? 'page' : undefined}
      onClick={open}
    >
      {icon}
      <span className="sidebar-entry-title">{title}</span>
      <span className={`sidebar-entry-status ${ready ? 'text-success' : 'text-warning'}`} />
    </button>
  )
}
