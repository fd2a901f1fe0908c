import type { ComponentProps, ReactElement } from 'react'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '../DropdownMenu.tsx'
import type { OpenStateProps } from './useBackAwareOpenState.ts'

interface BackAwareDropdownProps extends OpenStateProps, ComponentProps<typeof DropdownMenuContent> {
  /** The control that opens the menu. Its items are the children. */
  trigger: ReactElement
}

export function BackAwareDropdown({
  isOpen,
  defaultOpen,
  onOpenChange,
  trigger,
  ...content
}: BackAwareDropdownProps) {
  return (
    <DropdownMenu open={isOpen} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <DropdownMenuTrigger render={trigger} />
      <DropdownMenuContent {...content} />
    </DropdownMenu>
  )
}
