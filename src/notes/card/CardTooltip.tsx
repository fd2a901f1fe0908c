import { useEffect, useState } from 'react'
import { Tooltip, TooltipContent } from '../../ui/controls/floating/Tooltip.tsx'

/**
 * One tooltip for all cards, as a component for each would slow down their rendering. Elements set its text in
 * `data-tooltip`.
 */
export function CardTooltip() {
  const [anchor, setAnchor] = useState<HTMLElement>()
  useEffect(() => trackTooltipAnchor(setAnchor), [])
  if (!anchor) return null
  return (
    <Tooltip open onOpenChange={() => setAnchor(undefined)}>
      <TooltipContent anchor={anchor} sideOffset={4}>
        {anchor.dataset.tooltip}
      </TooltipContent>
    </Tooltip>
  )
}

/** Milliseconds, unless an element sets `data-tooltip-delay`. */
const defaultDelay = 1000

/** Calls back when an element with a tooltip has been hovered or focused for its delay. Returns a cleanup function. */
function trackTooltipAnchor(onChange: (anchor: HTMLElement | undefined) => void): () => void {
  let current: HTMLElement | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function moveTo(element?: Element) {
    const anchor = element?.closest<HTMLElement>('[data-tooltip]') ?? undefined
    if (anchor === current) return
    current = anchor
    clearTimeout(timer)
    onChange(undefined)
    if (!anchor) return
    const delay = Number(anchor.dataset.tooltipDelay ?? defaultDelay)
    timer = setTimeout(() => anchor.isConnected && onChange(anchor), delay)
  }

  const controller = new AbortController()
  const options = { capture: true, passive: true, signal: controller.signal }
  const onPointerOver = ({ target, pointerType }: PointerEvent) =>
    // A finger would cover the tooltip.
    moveTo(target instanceof Element && pointerType !== 'touch' ? target : undefined)
  const onFocusIn = ({ target }: FocusEvent) =>
    moveTo(target instanceof Element && target.matches(':focus-visible') ? target : undefined)
  document.addEventListener('pointerover', onPointerOver, options)
  document.addEventListener('focusin', onFocusIn, options)
  for (const end of ['pointerdown', 'keydown', 'focusout', 'scroll']) {
    document.addEventListener(end, () => moveTo(), options)
  }
  document.documentElement.addEventListener('pointerleave', () => moveTo(), { signal: controller.signal })
  return () => {
    clearTimeout(timer)
    controller.abort()
  }
}
