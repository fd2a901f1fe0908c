import { type ComponentType, type ReactNode, useCallback, useEffect, useRef, useState } from 'react'
import type { TooltipBubbleProps, TooltipLook } from './TooltipBubble.tsx'

/** Milliseconds in which the pointer may cross the gap to the tooltip, to stay there and read. */
const crossing = 100
/** Who has just read one tooltip does not wait for the next. */
const reading = 400
let lastClosing = -Infinity

/** Opens after a while or at once, and closes unless it is to open again. */
function usePatientSwitch(delay: number) {
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const change = useCallback(
    (next: boolean) => {
      clearTimeout(timer.current)
      const isReading = performance.now() - lastClosing < reading
      if (next && (delay === 0 || isReading)) setOpen(true)
      else timer.current = setTimeout(() => setOpen(next), next ? delay : crossing)
    },
    [delay],
  )
  useEffect(() => {
    if (!isOpen) return
    return () => {
      lastClosing = performance.now()
    }
  }, [isOpen])
  return [isOpen, change] as const
}

interface ControlTooltipProps extends TooltipLook {
  /** Milliseconds until it opens. */
  delay?: number
  children: ReactNode
}

/**
 * The tooltip of the control in which it stands. What draws it loads when somebody first points at one: there are
 * tooltips on every screen, and none of them is needed to begin.
 */
export function ControlTooltip({ delay = 0, children, ...look }: ControlTooltipProps) {
  const place = useRef<HTMLSpanElement>(null)
  const [isOpen, change] = usePatientSwitch(delay)
  const [Bubble, setBubble] = useState<ComponentType<TooltipBubbleProps>>()

  const getControl = useCallback(() => place.current?.parentElement ?? null, [])
  useEffect(() => {
    const control = getControl()
    if (control) return watchPointing(control, change)
  }, [change, getControl])

  useEffect(() => {
    if (!isOpen) return
    // The control has its name without it.
    import('./TooltipBubble.tsx').then(
      (loaded) => setBubble(() => loaded.TooltipBubble),
      () => {},
    )
  }, [isOpen])

  return (
    <span ref={place} hidden>
      {Bubble && (
        <Bubble anchor={getControl} isOpen={isOpen} onOpenChange={change} {...look}>
          {children}
        </Bubble>
      )}
    </span>
  )
}

/** Tells when somebody points at a control, or comes to it by keyboard. Answers the function that ends this. */
function watchPointing(control: Element, changed: (isPointedAt: boolean) => void): () => void {
  const listening = new AbortController()
  const on = (type: string, listener: (event: Event) => void) =>
    control.addEventListener(type, listener, { signal: listening.signal })

  on('pointerenter', (event) => {
    // A finger covers what it would show.
    if (event instanceof PointerEvent && event.pointerType !== 'touch') changed(true)
  })
  on('focus', () => control.matches(':focus-visible') && changed(true))
  for (const end of ['pointerleave', 'pointerdown', 'blur']) on(end, () => changed(false))
  return () => listening.abort()
}
