import { useEffect, useRef, useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { OutlineHeading } from '../noteText/headingOutline.ts'
import { findHeading } from './headingElements.ts'
import { scrollToHeading } from './scrollToHeading.ts'
import { useActiveHeading } from './useActiveHeading.ts'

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
