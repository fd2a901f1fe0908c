import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Pixels below which a wheel event is only the tail of a movement. */
const minWheel = 18
/** Milliseconds for which one turn of the wheel counts. */
const wheelPause = 420

/** What scrolls by itself, and what people are about to press. */
const stillAreas = 'button, .walk-card, .walk-actions, .walk-menus, .overlay-floating'

/** Turns the deck with the wheel, anywhere but over a card or a control. */
export function useDeckWheel(
  layer: RefObject<HTMLElement | null>,
  isTopmost: () => boolean,
  onTurn: (by: 1 | -1) => void,
) {
  const handle = useEffectEvent((event: WheelEvent, lockedUntil: number): number => {
    const isStill = event.target instanceof Element && event.target.closest(stillAreas) !== null
    // With the control key, the wheel zooms.
    if (isStill || event.ctrlKey || !isTopmost()) return lockedUntil
    event.preventDefault()
    if (Math.abs(event.deltaY) < minWheel || event.timeStamp < lockedUntil) return lockedUntil
    onTurn(event.deltaY > 0 ? 1 : -1)
    return event.timeStamp + wheelPause
  })
  useEffect(() => {
    const element = layer.current
    if (!element) return
    let lockedUntil = 0
    const onWheel = (event: WheelEvent) => {
      lockedUntil = handle(event, lockedUntil)
    }
    // Not passive, or the page could not keep the browser from scrolling.
    element.addEventListener('wheel', onWheel, { passive: false })
    return () => element.removeEventListener('wheel', onWheel)
  }, [layer])
}
