import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react'
import { mediaQuery, touchScreen } from '../../../platform/useMediaQuery.ts'
import { onDemand } from '../../onDemand.tsx'
import type { TooltipLook } from './Tooltip.tsx'

const Tooltip = onDemand(async () => (await import('./Tooltip.tsx')).ControlledTooltip)

interface ControlTooltipProps extends TooltipLook {
  /** Opening delay in milliseconds. */
  delay?: number
  children: ReactNode
}

/**
 * The tooltip of its parent element. The code that renders it loads on the first hover: every screen has tooltips, and
 * none is needed at start.
 */
export function ControlTooltip({ delay = 0, children, ...look }: ControlTooltipProps) {
  const marker = useRef<HTMLSpanElement>(null)
  const [isOpen, setOpen] = useDelayedOpen(delay)
  const [isUsed, setUsed] = useState(false)
  if (isOpen && !isUsed) setUsed(true)

  const getControl = useCallback(() => marker.current?.parentElement ?? null, [])
  useEffect(() => {
    const control = getControl()
    if (control) return watchHover(control, setOpen)
  }, [setOpen, getControl])

  useEffect(() => {
    if (!isOpen) return
    // The pointer rests where it was pressed last, and people write on below the tooltip.
    const close = () => setOpen(false)
    document.addEventListener('keydown', close, { capture: true })
    return () => document.removeEventListener('keydown', close, { capture: true })
  }, [isOpen, setOpen])

  return (
    <span ref={marker} hidden>
      {isUsed && (
        <Tooltip anchor={getControl} isOpen={isOpen} onOpenChange={setOpen} {...look}>
          {children}
        </Tooltip>
      )}
    </span>
  )
}

/** Milliseconds in which the pointer can move from the control onto the tooltip before it closes. */
const closingDelay = 100
/** Skip the opening delay if another tooltip closed less than this many milliseconds ago. */
const skipDelayWithin = 400
let lastClosedAt = -Infinity

function useDelayedOpen(delay: number) {
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const change = useCallback(
    (next: boolean) => {
      clearTimeout(timer.current)
      const skipsDelay = performance.now() - lastClosedAt < skipDelayWithin
      if (next && (delay === 0 || skipsDelay)) setOpen(true)
      else timer.current = setTimeout(() => setOpen(next), next ? delay : closingDelay)
    },
    [delay],
  )
  useEffect(() => {
    if (!isOpen) return
    return () => {
      lastClosedAt = performance.now()
    }
  }, [isOpen])
  return [isOpen, change] as const
}

const isTouch = mediaQuery(touchScreen)

/** Reports hover and keyboard focus of a control. Returns a cleanup function. */
function watchHover(control: Element, onChange: (isHovered: boolean) => void): () => void {
  const controller = new AbortController()
  const on = (type: string, listener: (event: Event) => void) =>
    control.addEventListener(type, listener, { signal: controller.signal })

  on('pointerenter', (event) => {
    // A finger would cover the tooltip.
    if (event instanceof PointerEvent && event.pointerType !== 'touch') onChange(true)
  })
  // On a phone, focus that comes back from a text field would show it too, above other controls.
  on('focus', () => !isTouch.matches() && control.matches(':focus-visible') && onChange(true))
  for (const end of ['pointerleave', 'pointerdown', 'blur']) on(end, () => onChange(false))
  return () => controller.abort()
}
