import { useEffectEvent, useLayoutEffect } from 'react'

const captured = [
  'pointerdown',
  'pointerup',
  'mousedown',
  'mouseup',
  'touchstart',
  'touchend',
  'contextmenu',
  'dblclick',
  'wheel',
  'click',
  'keydown',
] as const

interface TourActions {
  onNext: () => void
  onExit: () => void
}

/** Captures all input of the page: every click continues or exits the tour. */
export function useTourInput({ onNext, onExit }: TourActions) {
  const handle = useEffectEvent((event: Event) => {
    event.stopImmediatePropagation()
    if (!/^(?:touch|pointer)/.test(event.type)) event.preventDefault()
    if (event.type === 'click') {
      const isExit = event.target instanceof Element && event.target.closest('[data-tour-exit]')
      if (isExit) onExit()
      else onNext()
    }
    if (event instanceof KeyboardEvent && !event.repeat) {
      if (event.key === 'Escape') onExit()
      if (event.key === 'Enter' || event.key === ' ') onNext()
    }
  })
  // A layout effect, because the first click may come right after the paint.
  useLayoutEffect(() => {
    const listen = (event: Event) => handle(event)
    const options = { capture: true, passive: false }
    for (const type of captured) window.addEventListener(type, listen, options)
    return () => {
      for (const type of captured) window.removeEventListener(type, listen, options)
    }
  }, [])
}
