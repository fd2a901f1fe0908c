import { useEffect, useState } from 'react'
import { Tooltip, TooltipContent } from '../../ui/controls/Tooltip.tsx'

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

/** Milliseconds, unless a part names others in `data-tooltip-delay`. */
const usualDelay = 1000

/**
 * Tells on which part with a tooltip the pointer or the keyboard has come to rest, and when that is over. Answers the
 * function that ends this.
 */
function watchRestingPointer(changed: (part: HTMLElement | undefined) => void): () => void {
  let current: HTMLElement | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function moveTo(element?: Element) {
    const part = element?.closest<HTMLElement>('[data-tooltip]') ?? undefined
    if (part === current) return
    current = part
    clearTimeout(timer)
    changed(undefined)
    if (!part) return
    const delay = Number(part.dataset.tooltipDelay ?? usualDelay)
    timer = setTimeout(() => part.isConnected && changed(part), delay)
  }

  const listening = new AbortController()
  const options = { capture: true, passive: true, signal: listening.signal }
  const pointed = ({ target, pointerType }: PointerEvent) =>
    // A finger covers what it would show.
    moveTo(target instanceof Element && pointerType !== 'touch' ? target : undefined)
  const focused = ({ target }: FocusEvent) =>
    moveTo(target instanceof Element && target.matches(':focus-visible') ? target : undefined)
  document.addEventListener('pointerover', pointed, options)
  document.addEventListener('focusin', focused, options)
  for (const end of ['pointerdown', 'keydown', 'focusout', 'scroll']) {
    document.addEventListener(end, () => moveTo(), options)
  }
  document.documentElement.addEventListener('pointerleave', () => moveTo(), { signal: listening.signal })
  return () => {
    clearTimeout(timer)
    listening.abort()
  }
}
