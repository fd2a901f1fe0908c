import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Icon } from '../../ui/icons/Icon.tsx'

/** Pixels that an arrow moves the strip. */
const step = 200
/** Pixels that may stay hidden at the end without an arrow. */
const tolerance = 10

/** A strip of tabs, with arrows while some of them are out of view. */
export function ScrollableTabs({ children }: { children: ReactNode }) {
  const strip = useRef<HTMLDivElement>(null)
  const [hidden, setHidden] = useState({ before: false, after: false })

  useEffect(() => {
    const element = strip.current
    if (!element) return
    function look() {
      if (!element) return
      const { scrollLeft, clientWidth, scrollWidth } = element
      const [before, after] = [scrollLeft > 0, scrollLeft + clientWidth < scrollWidth - tolerance]
      setHidden((last) => (last.before === before && last.after === after ? last : { before, after }))
    }
    // Also reports its first size, and the loading of fonts and pictures changes that of the tabs.
    const sizes = new ResizeObserver(look)
    for (const box of [element, ...element.children]) sizes.observe(box)
    element.addEventListener('scroll', look, { passive: true })
    return () => {
      sizes.disconnect()
      element.removeEventListener('scroll', look)
    }
  }, [])

  const arrow = (direction: -1 | 1) => (
    <button
      type="button"
      className="icon-button"
      // The keyboard scrolls the strip by moving the focus.
      tabIndex={-1}
      aria-hidden
      onClick={() => strip.current?.scrollBy({ left: direction * step, behavior: 'smooth' })}
    >
      <Icon icon={direction < 0 ? 'tabler:chevron-left' : 'tabler:chevron-right'} width={18} />
    </button>
  )
  return (
    <div className="scrollable-tabs">
      {hidden.before && arrow(-1)}
      <div ref={strip} role="tablist" aria-label="Scrollable tabs">
        {children}
      </div>
      {hidden.after && arrow(1)}
    </div>
  )
}
