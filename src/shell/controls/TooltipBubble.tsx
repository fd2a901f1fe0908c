import type { ReactNode } from 'react'
import { Tooltip, TooltipContent } from './Tooltip.tsx'

export interface TooltipBubbleProps {
  anchor: () => Element | null
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  side?: 'top' | 'right' | 'bottom' | 'left'
  children: ReactNode
}

/** A tooltip of a control that looks after its opening itself. */
export function TooltipBubble({ anchor, isOpen, onOpenChange, side, children }: TooltipBubbleProps) {
  return (
    <Tooltip open={isOpen} onOpenChange={onOpenChange}>
      <TooltipContent
        anchor={anchor}
        side={side}
        sideOffset={4}
        onPointerEnter={() => onOpenChange(true)}
        onPointerLeave={() => onOpenChange(false)}
      >
        {children}
      </TooltipContent>
    </Tooltip>
  )
}
