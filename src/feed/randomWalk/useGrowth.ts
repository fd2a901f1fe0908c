import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import { springs, timingOf } from './springs.ts'

interface GrowthOptions {
  isClosing: boolean
  /** Called once the panel is back in the card. */
  onClosed: () => void
}

/** Lets a panel grow out of the card on top of the deck, as if they were one, and shrink back into it. */
export function useGrowth(panel: RefObject<HTMLElement | null>, { isClosing, onClosed }: GrowthOptions) {
  const closed = useEffectEvent(onClosed)

  useLayoutEffect(() => {
    if (!panel.current) return
    const card = { ...shapeOfCard(panel.current), opacity: 0.7 }
    panel.current.animate([card, { ...shapeOf(panel.current), opacity: 1 }], timing())
  }, [panel])

  useEffect(() => {
    const element = panel.current
    if (!isClosing || !element) return
    const card = { ...shapeOfCard(element), opacity: 0.6 }
    const shrinking = element.animate([shapeOf(element), card], { ...timing(), fill: 'forwards' })
    shrinking.finished.then(() => closed()).catch(() => {})
    return () => shrinking.cancel()
  }, [panel, isClosing])
}

const timing = () => (prefersReducedMotion() ? { duration: 1 } : timingOf(springs.reader))

/** The panel as it is on screen, also while it still grows. */
function shapeOf(panel: HTMLElement) {
  const { transform, clipPath, borderRadius } = getComputedStyle(panel)
  // The browser animates between two shapes, but not from none to one.
  return {
    transform,
    clipPath: clipPath === 'none' ? `inset(0px 0px 0px 0px round ${borderRadius})` : clipPath,
  }
}

/**
 * The panel in the place of the card. It is scaled evenly and cut to the card's shape, or its letters would be
 * stretched on the way.
 */
function shapeOfCard(panel: HTMLElement) {
  const card = document.querySelector<HTMLElement>('[data-walk-card="current"]')
  if (!card) return shapeOf(panel)
  // Their layout, without transforms: the card may tilt under the pointer, and the panel still grow.
  const from = layoutOf(card)
  const to = layoutOf(panel)
  const scale = Math.max(from.width / to.width, from.height / to.height)
  const right = Math.max(0, to.width - from.width / scale)
  const bottom = Math.max(0, to.height - from.height / scale)
  const radius = Number.parseFloat(getComputedStyle(panel).borderRadius) / scale
  return {
    transform: `translate(${from.x - to.x}px, ${from.y - to.y}px) scale(${scale})`,
    clipPath: `inset(0px ${right}px ${bottom}px 0px round ${radius}px)`,
  }
}

function layoutOf(element: HTMLElement) {
  let [x, y] = [0, 0]
  for (let part: Element | null = element; part instanceof HTMLElement; part = part.offsetParent) {
    x += part.offsetLeft
    y += part.offsetTop
  }
  return { x, y, width: element.offsetWidth, height: element.offsetHeight }
}
