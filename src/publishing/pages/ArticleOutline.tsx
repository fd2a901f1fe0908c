import { useMemo } from 'react'
import { headingOutline } from '../../markdown/outline/headingOutline.ts'
import { type OutlinedText, OutlinePanel } from '../../markdown/outline/OutlinePanel.tsx'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'

/** Wide enough for the panel beside the text. */
const roomBesideText = '(min-width: 1296px)'

/** A heading is active above this many pixels from the top of the window. */
const readingLine = 120

/** Without empty headings, which the outline also skips. */
const findHeadings = () =>
  [...document.querySelectorAll<HTMLElement>('[data-public-share-content] :is(h1, h2, h3)')].filter(
    ({ textContent }) => textContent.trim(),
  )

const articleText: OutlinedText = {
  mode: 'document',
  findActiveHeading: () =>
    Math.max(
      0,
      findHeadings().findLastIndex((heading) => heading.getBoundingClientRect().top <= readingLine),
    ),
  findHeading({ index, text }) {
    const headings = findHeadings()
    return headings[index] ?? headings.find(({ textContent }) => textContent.trim() === text)
  },
  scrollTo: (heading) => heading.scrollIntoView({ block: 'start' }),
}

/** The headings of a shared note, where there is room beside it. */
export function ArticleOutline({ content }: { content: string }) {
  const hasRoom = useMediaQuery(roomBesideText)
  const headings = useMemo(() => headingOutline(content), [content])
  return hasRoom && headings.length > 1 && <OutlinePanel headings={headings} text={articleText} />
}
