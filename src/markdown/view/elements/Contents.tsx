import type { MouseEvent } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'

export interface Heading {
  depth: number
  text: string
  /** Its place among all headings of the note. */
  index: number
}

/** The headings of the note, each leading to its place. */
export function Contents({ headings }: { headings: Heading[] }) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent, index: number) => {
    event.stopPropagation()
    const note = event.currentTarget.closest('.markdown-body')
    note?.querySelectorAll('h1, h2, h3, h4, h5, h6')[index]?.scrollIntoView()
  }
  if (headings.length === 0) return <p className="contents">{t('create-heading-for-contents')}</p>
  return (
    <nav className="contents">
      {headings.map(({ depth, text, index }) => (
        <button key={index} type="button" data-depth={depth} onClick={(event) => jump(event, index)}>
          {text}
        </button>
      ))}
    </nav>
  )
}
