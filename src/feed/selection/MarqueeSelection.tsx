import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { placedFields } from '../../notes/slots/useCardField.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { drawRectangle, type Rectangle } from '../../ui/gestures/drawRectangle.ts'
import { SelectionRectangle } from '../../ui/gestures/SelectionRectangle.tsx'
import { cardsInRectangle } from './cardsInRectangle.ts'

interface MarqueeSelectionProps {
  active: boolean
  /** The content of the list. */
  surfaceRef: RefObject<HTMLElement | null>
  selectedIds: readonly string[]
  onSelectionChange: (ids: string[]) => void
}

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
    let stop = () => {}

    function press(event: PointerEvent) {
      const { button, pointerType, target } = event
      if (button !== 0 || pointerType === 'touch' || !surface || !area) return
      if (!(target instanceof Element) || target.closest(excluded)) return
      const base = selection()
      const stopDrawing = drawRectangle(event, {
        surface,
        scroller: area,
        onChange(next, box) {
          area.dataset.marqueeActive = 'true'
          setRectangle(next)
          report([...new Set([...base, ...hitIds(surface, box)])])
        },
        onEnd: () => stop(),
      })
      stop = () => {
        stopDrawing()
        delete area.dataset.marqueeActive
        setRectangle(undefined)
      }
    }

    area.addEventListener('pointerdown', press)
    return () => {
      area.removeEventListener('pointerdown', press)
      stop()
    }
  }, [active, surfaceRef])

  return <SelectionRectangle at={rectangle} />
}

/** Uses the layout of the list: cards that have scrolled out of view are not mounted. */
const hitIds = (surface: HTMLElement, { left, top, width, height }: DOMRect): string[] =>
  [...surface.querySelectorAll('[data-card-field]')].flatMap((field) => {
    const placed = placedFields.get(field)
    const at = field.getBoundingClientRect()
    const start = inlineSign() > 0 ? left - at.left : at.right - left - width
    const inField = { left: start, top: top - at.top, width, height }
    return placed ? cardsInRectangle(placed, inField, at.width) : []
  })
