import { useEffect, useState } from 'react'
import { Tooltip, TooltipContent } from '../../ui/controls/Tooltip.tsx'
import { watchRestingPointer } from './watchRestingPointer.ts'

/**
 * The tooltip of all cards: one in each of their parts would make every card slower to draw. A part names its text in
 * `data-tooltip`.
 */
export function CardTooltip() {
  const [part, setPart] = useState<HTMLElement>()
  useEffect(() => watchRestingPointer(setPart), [])
  if (!part) return null
  return (
    <Tooltip open onOpenChange={() => setPart(undefined)}>
      <TooltipContent anchor={part} sideOffset={4}>
        {part.dataset.tooltip}
      </TooltipContent>
    </Tooltip>
  )
}
