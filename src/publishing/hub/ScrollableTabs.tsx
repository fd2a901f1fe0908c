import { type ReactNode, useEffect, useRef, useState } from 'react'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

/** Pixels per click on an arrow. */
const step = 200
/** Pixels that may be hidden without showing an arrow. */
const tolerance = 10

/** Horizontally scrolling tabs, with arrows if some are out of view. */
export function ScrollableTabs({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const strip = useRef<HTMLDivElement>(null)
  const [hidden, setHidden] = useState({ before: false, after: false })

  useEffect(() => {
    const element = strip.current
    if (!element) return
    function look() {
      if (!element) return
      const { clientWidth, scrollWidth } = element
      // Negative where lines run from right to left.
      const scrolled = Math.abs(element.scrollLeft)
      const [before, after] = [scrolled > 0, scrolled + clientWidth < scrollWidth - tolerance]
      setHidden((last) => (last.before === before && last.after === after ? last : { before, after }))
    }
    // Also fires initially, and when loaded fonts and pictures resize the tabs.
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
      // Moving the focus scrolls too, so the keyboard needs no arrows.
      tabIndex={-1}
      aria-hidden
      onClick={() => strip.current?.scrollBy({ left: direction * step * inlineSign(), behavior: 'smooth' })}
    >
      <Icon icon={direction < 0 ? 'tabler:chevron-left' : 'tabler:chevron-right'} width={18} />
    </button>
  )
  return (
    <div className="scrollable-tabs">
      {hidden.before && arrow(-1)}
      <div ref={strip} role="tablist" aria-label={t('scrollable-tabs')}>
        {children}
      </div>
      {hidden.after && arrow(1)}
    </div>
  )
}
