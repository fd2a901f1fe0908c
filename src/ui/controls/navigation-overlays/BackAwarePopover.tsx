import type { ComponentProps, ReactElement } from 'react'
import { Popover, PopoverContent, PopoverTrigger } from '../Popover.tsx'
import type { OpenStateProps } from './useBackAwareOpenState.ts'

interface BackAwarePopoverProps extends OpenStateProps, ComponentProps<typeof PopoverContent> {
  /** The control that opens it and beside which it lies. */
  trigger: ReactElement
}

export function BackAwarePopover({
  isOpen,
  defaultOpen,
  onOpenChange,
  trigger,
  ...content
}: BackAwarePopoverProps) {
  return (
    <Popover open={isOpen} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <PopoverTrigger render={trigger} />
      <PopoverContent {...content} />
    </Popover>
  )
}
