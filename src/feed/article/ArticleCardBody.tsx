import './article.css'
import { useEffect, useMemo, useRef, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { ControlTooltip } from '../../ui/controls/ControlTooltip.tsx'
import { noteCoverImage } from '../noteText/noteCoverImage.ts'
import { ArticleCover } from './ArticleCover.tsx'
import { articlePreviewText } from './articlePreviewText.ts'

interface ArticleCardBodyProps {
  quenzoItem: Pick<LegacyNote, 'id' | 'title' | 'content' | 'attachments' | 'metadata' | 'createdAt'>
  isExpanded: boolean
  equalHeight?: boolean
  showAutoCover?: boolean
}

/** What an article card shows between its header and its footer. */
export function ArticleCardBody({
  quenzoItem,
  isExpanded,
  equalHeight = false,
  showAutoCover = true,
}: ArticleCardBodyProps) {
  const { title = '' } = quenzoItem
  const hasCover = showAutoCover || noteCoverImage(quenzoItem) !== null
  return (
    <div className="article-body" data-equal-height={equalHeight || undefined}>
      {hasCover ? (
        <>
          <ArticleCover
            note={quenzoItem}
            title={title}
            equalHeight={equalHeight}
            showAutoCover={showAutoCover}
          />
          <ArticleCardTitle title={title} isExpanded={isExpanded} />
        </>
      ) : (
        <ArticleText title={title} content={quenzoItem.content} />
      )}
    </div>
  )
}

function ArticleText({ title, content }: { title: string; content: string }) {
  const preview = useMemo(() => articlePreviewText(content, title), [content, title])
  return (
    <div className="article-text">
      <h3>{title}</h3>
      {preview && <p>{preview}</p>}
    </div>
  )
}

interface ArticleCardTitleProps {
  title: string
  isExpanded: boolean
}

/** At most two lines. Only a title that needs more has all of it in a tooltip. */
export function ArticleCardTitle({ title, isExpanded }: ArticleCardTitleProps) {
  const heading = useRef<HTMLHeadingElement>(null)
  const [isCut, setCut] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another title may need more room in the same box
  useEffect(() => {
    const element = heading.current
    if (!element) return
    // It also answers for the first size, when the page is laid out anyway.
    const observer = new ResizeObserver(() => {
      const { scrollHeight, clientHeight, scrollWidth, clientWidth } = element
      setCut(scrollHeight > clientHeight + 1 || scrollWidth > clientWidth + 1)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [title])
  return (
    <h3 ref={heading} className="article-title" data-expanded={isExpanded || undefined}>
      {title}
      {isCut && (
        <ControlTooltip side="top" align="start" sideOffset={6} delay={250} className="article-title-tooltip">
          {title}
        </ControlTooltip>
      )}
    </h3>
  )
}
