import { useMemo } from 'react'
import { openFolds } from '../../markdown/openFolds.ts'
import { headingOutline } from '../../markdown/outline/headingOutline.ts'
import type { OutlinedText } from '../../markdown/outline/OutlinePanel.tsx'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const OutlinePanel = onDemand(
  async () => (await import('../../markdown/outline/OutlinePanel.tsx')).OutlinePanel,
)

/** The panel fits beside the text. */
const roomBesideText = '(min-width: 1296px)'

const articleText: OutlinedText = {
  mode: 'document',
  findHeadings: () => [
    ...document.querySelectorAll<HTMLElement>('[data-public-share-content] :is(h1, h2, h3)'),
  ],
  findReadingLine: () => 120,
  // In a closed fold, some browsers place a heading at the top of the window.
  startsBelow: (heading, line) => !heading.checkVisibility() || heading.getBoundingClientRect().top > line,
  scrollTo(heading) {
    openFolds(heading)
    heading.scrollIntoView({ block: 'start' })
  },
}

/** Table of contents beside a shared note, in wide windows. */
export function ArticleOutline({ content }: { content: string }) {
  const hasRoom = useMediaQuery(roomBesideText)
  const headings = useMemo(() => headingOutline(content), [content])
  return hasRoom && headings.length > 1 && <OutlinePanel headings={headings} text={articleText} />
}
