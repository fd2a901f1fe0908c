import type { ReactNode } from 'react'
import {
  DropdownMenuGroup,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
} from '../../../ui/controls/menus/DropdownMenu.tsx'

interface ToolbarMenuGroupProps {
  label?: ReactNode
  /** The value of the checked item, if the items exclude each other. */
  value?: string
  onValueChange?: (value: string) => void
  children: ReactNode
}

/** A part of a toolbar's menu. It is hidden while it holds no item, and so is the line between it and the next one. */
export const ToolbarMenuGroup = ({ label, value, onValueChange, children }: ToolbarMenuGroupProps) => (
  <DropdownMenuGroup className="toolbar-menu-group">
    {label && <DropdownMenuLabel className="toolbar-menu-label">{label}</DropdownMenuLabel>}
    <DropdownMenuRadioGroup value={value ?? ''} onValueChange={onValueChange}>
      {children}
    </DropdownMenuRadioGroup>
  </DropdownMenuGroup>
)
