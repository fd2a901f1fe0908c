import { type CSSProperties, type RefObject, useLayoutEffect, useState } from 'react'

interface Dock {
  /** Pixels from the lower edge of the window. */
  bottom: number
  left: number
  width: number
}

/** The composer around an element, with its bars. */
export const findEditorSurface = (element: Element | null | undefined): HTMLElement | null =>
  element?.closest<HTMLElement>('[data-editor-surface]') ?? null

/** The place for a result at the end of what is visible of a composer, above its bar. */
export function aiResultDockRect(
  { left, right, bottom }: Pick<DOMRect, 'left' | 'right' | 'bottom'>,
  viewport: { width: number; height: number },
): Dock {
  const start = Math.min(Math.max(left, 0), viewport.width)
  const end = Math.min(Math.max(right, start), viewport.width)
  const below = viewport.height - Math.min(bottom, viewport.height) + 48
  return { bottom: Math.max(12, below), left: start, width: end - start }
}

/** Pixels around a result, and what the smallest one needs with them. */
const [margin, leastRoom] = [20, 150]

interface Place {
  style: CSSProperties
  /** Pixels at the end of the text that the result stands over. */
  covered: number
}

/** Below or above a small composer, whose text it would cover, or else at its end. */
function placeBeside(surface: DOMRect, resultHeight: number): Place {
  const needed = Math.max(leastRoom, resultHeight + margin)
  const viewport = { width: window.innerWidth, height: window.innerHeight }
  const { left, width, bottom } = aiResultDockRect(surface, viewport)
  if (viewport.height - surface.bottom >= needed)
    return { style: { left, width, top: surface.bottom + 8, bottom: 'auto' }, covered: 0 }
  if (surface.top >= needed)
    return { style: { left, width, bottom: viewport.height - surface.top + 8 }, covered: 0 }
  return { style: { left, width, bottom }, covered: resultHeight + margin }
}

/** The place for a result beside the composer around an element, at most once per frame. Undefined without one. */
export function useAiResultAnchor(
  element: Element | null,
  active: boolean,
  result: RefObject<HTMLElement | null>,
): CSSProperties | undefined {
  const [dock, setDock] = useState<CSSProperties>()
  useLayoutEffect(() => {
    const surface = findEditorSurface(element)
    if (!surface || !active) return
    let frame = 0
    const measure = () => {
      frame = 0
      const { style, covered } = placeBeside(
        surface.getBoundingClientRect(),
        result.current?.offsetHeight ?? 0,
      )
      setDock((last) => (JSON.stringify(last) === JSON.stringify(style) ? last : style))
      surface.style.setProperty('--covered-by-result', `${covered}px`)
    }
    const schedule = () => {
      frame ||= requestAnimationFrame(measure)
    }
    measure()
    const sizes = new ResizeObserver(schedule)
    sizes.observe(surface)
    if (result.current) sizes.observe(result.current)
    window.addEventListener('resize', schedule)
    document.addEventListener('scroll', schedule, { capture: true, passive: true })
    return () => {
      surface.style.removeProperty('--covered-by-result')
      cancelAnimationFrame(frame)
      sizes.disconnect()
      window.removeEventListener('resize', schedule)
      document.removeEventListener('scroll', schedule, { capture: true })
    }
  }, [element, active, result])
  return active ? dock : undefined
}
