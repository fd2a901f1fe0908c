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
  findActiveHeading: () => number
  findHeading: (heading: OutlineHeading) => HTMLElement | undefined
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
  const [active, click] = useActiveHeading(text.findActiveHeading)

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
    const element = text.findHeading(heading)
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

/** The index of the heading that is being read or was clicked. */
function useActiveHeading(findActiveHeading: () => number) {
  const { active, click, follow } = useScrollSpy(0)
  useEffect(() => {
    const onScroll = () => follow(findActiveHeading)
    onScroll()
    // Scroll events don't bubble, and the scrolling element is replaced when the editor remounts.
    document.addEventListener('scroll', onScroll, { capture: true, passive: true })
    return () => document.removeEventListener('scroll', onScroll, { capture: true })
  }, [follow, findActiveHeading])
  return [active, click] as const
}
