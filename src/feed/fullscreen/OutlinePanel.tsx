import { useCallback, useEffect, useRef, useState } from 'react'
import { holdInSight } from '../../editor/holdInSight.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { mediaQuery } from '../../platform/mediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { OutlineHeading } from '../noteText/headingOutline.ts'
import { findHeading, findScrollRegion, headingBeingRead } from './headingElements.ts'

const storageKey = 'quenzo:outline:editor'

/** Milliseconds for which a heading shows that it is the one that was looked for. */
const markedFor = 900

export function OutlinePanel({ headings }: { headings: OutlineHeading[] }) {
  const { t } = useTranslation()
  const panel = useRef<HTMLElement>(null)
  const [isOpen, setOpen] = useState(() => deviceStorage.get(storageKey) === 'open')
  const [active, choose] = useActiveHeading()

  const change = (next: boolean) => {
    setOpen(next)
    deviceStorage.set(storageKey, next ? 'open' : 'closed')
  }

  useEffect(() => {
    if (!isOpen) return
    const press = ({ target }: PointerEvent) => {
      if (target instanceof Node && !panel.current?.contains(target)) change(false)
    }
    document.addEventListener('pointerdown', press)
    return () => document.removeEventListener('pointerdown', press)
  })

  const show = (heading: OutlineHeading) => {
    const element = findHeading(heading)
    if (!element) return
    choose(heading.index)
    scrollToHeading(element)
    element.dataset.navTarget = 'true'
    setTimeout(() => delete element.dataset.navTarget, markedFor)
  }

  const least = Math.min(...headings.map(({ depth }) => depth))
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
              style={{ paddingInlineStart: 9 + (heading.depth - least) * 12 }}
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

/** How many screens people can follow while the text rushes by. */
const followable = 2

/** Brings a heading to the top. */
function scrollToHeading(heading: HTMLElement) {
  const region = findScrollRegion()
  if (!region) return
  const distance = heading.getBoundingClientRect().top - region.getBoundingClientRect().top
  const isNear = Math.abs(distance) < followable * region.clientHeight
  if (isNear && !reducedMotion.matches()) heading.scrollIntoView({ behavior: 'smooth', block: 'start' })
  else holdInSight(() => heading, 'start')
}

const ownMoves = ['wheel', 'touchmove', 'pointerdown', 'keydown']

/**
 * The number of the heading under which people read. One that they chose stays it until they move on by themselves: those
 * at the end of a text cannot come to the top.
 */
function useActiveHeading() {
  const [active, setActive] = useState(0)
  const isChosen = useRef(false)

  useEffect(() => {
    const ending = new AbortController()
    // In this phase events come that do not bubble: the text may be replaced by another that scrolls.
    const options = { capture: true, passive: true, signal: ending.signal }
    const follow = () => {
      if (!isChosen.current) setActive(headingBeingRead())
    }
    const release = () => {
      isChosen.current = false
    }
    follow()
    document.addEventListener('scroll', follow, options)
    for (const move of ownMoves) document.addEventListener(move, release, options)
    return () => ending.abort()
  }, [])

  const choose = useCallback((index: number) => {
    isChosen.current = true
    setActive(index)
  }, [])
  return [active, choose] as const
}
