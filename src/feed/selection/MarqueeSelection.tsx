import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { placedFields } from '../../notes/slots/useCardField.ts'
import { cardsInRectangle, type Rectangle } from './cardsInRectangle.ts'

interface MarqueeSelectionProps {
  active: boolean
  /** The content of the list. Rectangles are relative to it, so that they scroll along. */
  surfaceRef: RefObject<HTMLElement | null>
  selectedIds: readonly string[]
  onSelectionChange: (ids: string[]) => void
}

interface Drag {
  start: { x: number; y: number }
  pointer: { x: number; y: number }
  baseIds: readonly string[]
  isDragging: boolean
  area: HTMLElement
  scrollBehavior: string
}

const threshold = 5
/** Near the top and bottom edge of the list it scrolls by itself. */
const edgeZone = 96
const topSpeed = 36

const excluded =
  'button, input, textarea, select, [contenteditable="true"], [role="button"], [data-marquee-ignore], a:not(.note-card-link)'

/** Selects the cards that a dragged rectangle touches. */
export function MarqueeSelection({
  active,
  surfaceRef,
  selectedIds,
  onSelectionChange,
}: MarqueeSelectionProps) {
  const [rectangle, setRectangle] = useState<Rectangle>()
  const report = useEffectEvent(onSelectionChange)
  const selection = useEffectEvent(() => selectedIds)

  useEffect(() => {
    const surface = surfaceRef.current
    const area = surface?.closest<HTMLElement>('.scroll-area')
    if (!active || !surface || !area) return
    let drag: Drag | undefined
    let frame = 0

    function update(current: Drag, content: HTMLElement) {
      const { left, top } = content.getBoundingClientRect()
      const next = spanned(current.start, { x: current.pointer.x - left, y: current.pointer.y - top })
      if (!current.isDragging) {
        if (next.width < threshold && next.height < threshold) return
        current.isDragging = true
        current.area.dataset.marqueeActive = 'true'
        current.area.style.scrollBehavior = 'auto'
        document.body.style.userSelect = 'none'
        window.getSelection()?.removeAllRanges()
      }
      setRectangle(next)
      report([...new Set([...current.baseIds, ...hitIds(content, next)])])
    }

    function scrollAtEdges() {
      frame = requestAnimationFrame(scrollAtEdges)
      if (!drag?.isDragging) return
      const speed = edgeSpeed(drag.pointer.y, drag.area.getBoundingClientRect())
      if (speed === 0 || !surface) return
      drag.area.scrollTop += speed
      update(drag, surface)
    }

    function end() {
      cancelAnimationFrame(frame)
      if (!drag) return
      drag.area.style.scrollBehavior = drag.scrollBehavior
      delete drag.area.dataset.marqueeActive
      document.body.style.userSelect = ''
      drag = undefined
      setRectangle(undefined)
    }

    function press({ button, pointerType, target, clientX: x, clientY: y }: PointerEvent) {
      // No click follows a drag that ended outside the window.
      delete surface?.dataset.suppressMarqueeClick
      if (button !== 0 || pointerType === 'touch' || !surface || !area) return
      if (!(target instanceof Element) || target.closest(excluded)) return
      const { left, top } = surface.getBoundingClientRect()
      drag = {
        start: { x: x - left, y: y - top },
        pointer: { x, y },
        baseIds: selection(),
        isDragging: false,
        area,
        scrollBehavior: area.style.scrollBehavior,
      }
      frame = requestAnimationFrame(scrollAtEdges)
    }

    function move(event: PointerEvent) {
      if (!drag || !surface) return
      drag.pointer = { x: event.clientX, y: event.clientY }
      update(drag, surface)
      if (drag.isDragging) event.preventDefault()
    }

    function release(event: PointerEvent) {
      const hasDragged = drag?.isDragging
      end()
      if (!hasDragged || !surface) return
      surface.dataset.suppressMarqueeClick = 'true'
      event.preventDefault()
      event.stopPropagation()
    }

    /** The click that follows a drag would toggle the card under the pointer. */
    function click(event: MouseEvent) {
      if (!surface?.dataset.suppressMarqueeClick) return
      delete surface.dataset.suppressMarqueeClick
      event.preventDefault()
      event.stopPropagation()
    }

    const listening = new AbortController()
    const { signal } = listening
    area.addEventListener('pointerdown', press, { signal })
    window.addEventListener('pointermove', move, { signal, passive: false })
    window.addEventListener('pointerup', release, { signal, capture: true })
    window.addEventListener('pointercancel', release, { signal, capture: true })
    window.addEventListener('click', click, { signal, capture: true })
    return () => {
      listening.abort()
      end()
    }
  }, [active, surfaceRef])

  return rectangle && <div aria-hidden="true" className="marquee" style={{ ...rectangle }} />
}

const spanned = (a: { x: number; y: number }, b: { x: number; y: number }): Rectangle => ({
  left: Math.min(a.x, b.x),
  top: Math.min(a.y, b.y),
  width: Math.abs(a.x - b.x),
  height: Math.abs(a.y - b.y),
})

/** Uses the layout of the list: cards that have scrolled out of view are not mounted. */
function hitIds(surface: HTMLElement, { left, top, ...size }: Rectangle): string[] {
  const origin = surface.getBoundingClientRect()
  return [...surface.querySelectorAll('[data-card-field]')].flatMap((field) => {
    const placed = placedFields.get(field)
    const at = field.getBoundingClientRect()
    const inField = { left: left + origin.left - at.left, top: top + origin.top - at.top, ...size }
    return placed ? cardsInRectangle(placed, inField, at.width) : []
  })
}

/** Pixels to scroll per frame. */
function edgeSpeed(y: number, { top, bottom }: { top: number; bottom: number }): number {
  if (y < top + edgeZone) return -topSpeed * Math.min(1, (top + edgeZone - y) / edgeZone)
  if (y > bottom - edgeZone) return topSpeed * Math.min(1, (y - (bottom - edgeZone)) / edgeZone)
  return 0
}
