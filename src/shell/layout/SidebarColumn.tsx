import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { classes } from '../../ui/controls/classes.ts'
import { collapsedSidebarWidth } from './collapsedSidebarWidth.ts'

/** The room that the sidebar takes beside the page. */
export const SidebarColumn = observer(function SidebarColumn({ children }: { children: ReactNode }) {
  const { isSidebarCollapsed, sideBarWidth, isDragging } = RootStore.Get(BaseStore)
  return (
    <div
      className={classes('relative shrink-0', !isDragging && 'transition-[width] duration-300 ease-out')}
      style={{ width: isSidebarCollapsed ? collapsedSidebarWidth : sideBarWidth }}
    >
      {children}
    </div>
  )
})
