import { useMemo } from 'react'
import { headingOutline } from '../../markdown/outline/headingOutline.ts'
import type { OutlinedText } from '../../markdown/outline/OutlinePanel.tsx'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const OutlinePanel = onDemand(
  async () => (await import('../../markdown/outline/OutlinePanel.tsx')).OutlinePanel,
)

/** The panel fits beside the text. */
const roomBesideText = '(min-width: 1296px)'

/** Pixels from the top of the window. The last heading above this line is active. */
const readingLine = 120

/** Skips empty headings, as the outline does. */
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

/** Table of contents beside a shared note, in wide windows. */
export function ArticleOutline({ content }: { content: string }) {
  const hasRoom = useMediaQuery(roomBesideText)
  const headings = useMemo(() => headingOutline(content), [content])
  return hasRoom && headings.length > 1 && <OutlinePanel headings={headings} text={articleText} />
}
