import type { MouseEvent, ReactNode } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'

interface FootnoteLinkProps {
  /** The name of this place, and of the one it leads to. Other notes on the page have the same ones. */
  id: string
  target: string
  children: ReactNode
}

/** Leads from a text to its footnote, and back. */
export function FootnoteLink({ id, target, children }: FootnoteLinkProps) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent) => {
    event.stopPropagation()
    const places = event.currentTarget
      .closest('.markdown-body')
      ?.querySelectorAll<HTMLElement>('[data-footnote]')
    const place = Array.from(places ?? []).find(({ dataset }) => dataset.footnote === target)
    place?.scrollIntoView({ block: 'nearest' })
    place?.focus()
  }
  const isBack = children === '↩'
  return (
    <button
      type="button"
      className="footnote"
      aria-label={isBack ? t('back-to-text') : `${t('footnote')} ${children}`}
      data-footnote={id || undefined}
      onClick={jump}
    >
      {children}
    </button>
  )
}

export function Footnotes({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <section className="footnotes" aria-label={t('footnotes')}>
      <ol>{children}</ol>
    </section>
  )
}
