import type { ReactNode } from 'react'
import { Tooltip, TooltipContent } from './Tooltip.tsx'

export interface TooltipLook {
  side?: 'top' | 'right' | 'bottom' | 'left'
  align?: 'start' | 'center' | 'end'
  /** Pixels between the control and the tooltip. */
  sideOffset?: number
  className?: string
}

export interface TooltipBubbleProps extends TooltipLook {
  anchor: () => Element | null
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  children: ReactNode
}

/** A tooltip of a control that looks after its opening itself. */
export function TooltipBubble({ anchor, isOpen, onOpenChange, children, ...look }: TooltipBubbleProps) {
  return (
    <Tooltip open={isOpen} onOpenChange={onOpenChange}>
      <TooltipContent
        anchor={anchor}
        sideOffset={4}
        {...look}
        onPointerEnter={() => onOpenChange(true)}
        onPointerLeave={() => onOpenChange(false)}
      >
        {children}
      </TooltipContent>
    </Tooltip>
  )
}
