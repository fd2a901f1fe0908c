import type { ReactNode } from 'react'
import { Icon } from '../icons/Icon.tsx'

/** What follows the pointer while somebody drags a row. */
export function RowCard({ icon, title }: { icon: ReactNode; title: string }) {
  return (
    <span className="row-card">
      {icon}
      <span className="min-w-0 flex-1 truncate">{title}</span>
      <Icon icon="tabler:grip-vertical" width={16} className="text-muted" />
    </span>
  )
}
