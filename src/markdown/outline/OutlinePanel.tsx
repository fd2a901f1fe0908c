import './outline.css'
import { useEffect, useRef, useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { useScrollSpy } from '../../ui/useScrollSpy.ts'
import type { OutlineHeading } from './headingOutline.ts'

/** The text beside the outline. */
export interface OutlinedText {
  /** Names the place in the device's storage, and sets where the panel starts. */
  mode: 'editor' | 'document'
  findHeadings: () => HTMLElement[]
  /** Pixels from the top of the window. The last heading above this line is active. */
  findReadingLine: () => number
  startsBelow: (heading: HTMLElement, line: number) => boolean
  /** Brings all headings into the page. */
  complete?: () => void
  scrollTo: (heading: HTMLElement) => void
}

interface OutlinePanelProps {
  headings: OutlineHeading[]
  text: OutlinedText
}

/** Whether people who never chose see the entries. */
const opened = { editor: 'closed', document: 'open' }

/** Milliseconds for which a heading is highlighted after a click on its entry. */
const highlightTime = 900

export function OutlinePanel({ headings, text }: OutlinePanelProps) {
  const storageKey = `quenzo:outline:${text.mode}`
  const { t } = useTranslation()
  const panel = useRef<HTMLElement>(null)
  const [isOpen, setOpen] = useState(() => (deviceStorage.get(storageKey) ?? opened[text.mode]) === 'open')
  const [active, click] = useActiveHeading(headings, text)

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
    text.complete?.()
    const element = elementsOf(headings, text)[heading.index]
    if (!element) return
    click(heading.index)
    text.scrollTo(element)
    element.dataset.navTarget = 'true'
    setTimeout(() => delete element.dataset.navTarget, highlightTime)
  }

  const topDepth = Math.min(...headings.map(({ depth }) => depth))
  return (
    <aside ref={panel} className="note-outline" data-mode={text.mode} aria-label={t('outline')}>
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
              <bdi className="block truncate">{heading.text}</bdi>
            </button>
          ))}
        </nav>
      )}
    </aside>
  )
}

const textOf = ({ textContent }: Element) => textContent.replace(/[\u200B\uFEFF]/g, '').trim()

/** One for each entry, by its text. The page may have more, such as those in quotes. */
function elementsOf(headings: OutlineHeading[], { findHeadings }: OutlinedText) {
  const elements = findHeadings()
    .map((element) => ({ element, text: textOf(element) }))
    .filter(({ text }) => text)
  let next = 0
  return headings.map(({ text }) => {
    const find = (fits: (shown: string) => boolean) =>
      elements.findIndex((heading, index) => index >= next && fits(heading.text))
    const exact = find((shown) => shown === text)
    // A formula has another text in the page.
    const [start = ''] = text.split('$')
    const similar = find((shown) => shown.startsWith(start))
    const index = exact < 0 ? Math.max(next, similar) : exact
    next = index + 1
    return elements[index]?.element
  })
}

/** The index of the heading that is being read or was clicked. */
function useActiveHeading(headings: OutlineHeading[], text: OutlinedText) {
  const { active, click, follow } = useScrollSpy(0)
  useEffect(() => {
    const findActive = () => {
      const line = text.findReadingLine()
      const elements = elementsOf(headings, text)
      return Math.max(
        0,
        elements.findLastIndex((heading) => heading && !text.startsBelow(heading, line)),
      )
    }
    const onScroll = () => follow(findActive)
    onScroll()
    // Scroll events don't bubble, and the scrolling element is replaced when the editor remounts.
    document.addEventListener('scroll', onScroll, { capture: true, passive: true })
    return () => document.removeEventListener('scroll', onScroll, { capture: true })
  }, [follow, headings, text])
  return [active, click] as const
}
