import { useEffect, useRef, useState } from 'react'
import { keepInView } from '../../editor/surface/keepInView.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { mediaQuery } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { OutlineHeading } from '../noteText/noteOutline.ts'
import { useScrollSpy } from '../useScrollSpy.ts'
import { findActiveHeading, findHeading, findScrollRegion } from './headingElements.ts'

const storageKey = 'quenzo:outline:editor'

/** Milliseconds for which a heading is highlighted after a click on its entry. */
const highlightTime = 900

export function OutlinePanel({ headings }: { headings: OutlineHeading[] }) {
  const { t } = useTranslation()
  const panel = useRef<HTMLElement>(null)
  const [isOpen, setOpen] = useState(() => deviceStorage.get(storageKey) === 'open')
  const [active, click] = useActiveHeading()

  const change = (next: boolean) => {
    setOpen(next)
    deviceStorage.set(storageKey, next ? 'open' : 'closed')
  }

  useEffect(() => {
    if (!isOpen) return
    const onPointerDown = ({ target }: PointerEvent) => {
      if (target instanceof Node && !panel.current?.contains(target)) change(false)
    }
    document.addEventListener('pointerdown', onPointerDown)
    return () => document.removeEventListener('pointerdown', onPointerDown)
  })

  const show = (heading: OutlineHeading) => {
    const element = findHeading(heading)
    if (!element) return
    click(heading.index)
    scrollToHeading(element)
    element.dataset.navTarget = 'true'
    setTimeout(() => delete element.dataset.navTarget, highlightTime)
  }

  const topDepth = Math.min(...headings.map(({ depth }) => depth))
  return (
    <aside ref={panel} className="note-outline" aria-label={t('outline')}>
      <button
        type="button"
        className="note-outline-toggle"
        aria-label={t(isOpen ? 'collapse' : 'outline')}
        aria-expanded={isOpen}
        onClick={() => change(!isOpen)}
      >
        <IconlyFlatIcon name="editor-list-bullet" width={16} />
        {t('outline')}
        <IconlyFlatIcon name="chevron-down" width={14} />
      </button>
      {isOpen && (
        <nav>
          <p>{t('outline')}</p>
          {headings.map((heading) => (
            <button
              key={heading.index}
              type="button"
              title={heading.text}
              aria-current={heading.index === Math.min(active, headings.length - 1) || undefined}
              style={{ paddingInlineStart: 9 + (heading.depth - topDepth) * 12 }}
              onClick={() => show(heading)}
            >
              {heading.text}
            </button>
          ))}
        </nav>
      )}
    </aside>
  )
}

const reducedMotion = mediaQuery('(prefers-reduced-motion: reduce)')

/** Up to this many screens, the text scrolls smoothly. */
const maxSmoothScreens = 2

function scrollToHeading(heading: HTMLElement) {
  const region = findScrollRegion()
  if (!region) return
  const distance = heading.getBoundingClientRect().top - region.getBoundingClientRect().top
  const isNear = Math.abs(distance) < maxSmoothScreens * region.clientHeight
  if (isNear && !reducedMotion.matches()) heading.scrollIntoView({ behavior: 'smooth', block: 'start' })
  else keepInView(() => heading, 'start')
}

/** The index of the heading that is being read or was clicked. */
function useActiveHeading() {
  const { active, click, follow } = useScrollSpy(0)
  useEffect(() => {
    const onScroll = () => follow(findActiveHeading)
    onScroll()
    // Scroll events don't bubble, and the scrolling element is replaced when the editor remounts.
    document.addEventListener('scroll', onScroll, { capture: true, passive: true })
    return () => document.removeEventListener('scroll', onScroll, { capture: true })
  }, [follow])
  return [active, click] as const
}
