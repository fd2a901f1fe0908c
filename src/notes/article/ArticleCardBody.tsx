import './article.css'
import { useEffect, useMemo, useRef, useState } from 'react'
import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { plainText } from '../../contracts/notes/plainText.ts'
import { ownDirection } from '../../texts/ownDirection.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { noteCoverImage } from '../noteText/noteImages.ts'
import { ArticleCover } from './ArticleCover.tsx'

interface ArticleCardBodyProps {
  quenzoItem: Pick<
    LegacyNote,
    'id' | 'title' | 'content' | 'attachments' | 'metadata' | 'createdAt' | 'coverSeed'
  >
  isExpanded: boolean
  equalHeight?: boolean
  showAutoCover?: boolean
}

/** An article's cover and title, or its title and a text preview. */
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
    <div className="article-text" dir={ownDirection(`${title} ${preview}`)}>
      <h2>{title}</h2>
      {preview && <p>{preview}</p>}
    </div>
  )
}

interface ArticleCardTitleProps {
  title: string
  isExpanded: boolean
}

/** Limited to two lines. A truncated title has a tooltip with the full text. */
export function ArticleCardTitle({ title, isExpanded }: ArticleCardTitleProps) {
  const heading = useRef<HTMLHeadingElement>(null)
  const [isTruncated, setTruncated] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another title can overflow in an element of the same size
  useEffect(() => {
    const element = heading.current
    if (!element) return
    // Its first call comes right after layout, so that reading sizes does not force another one.
    const observer = new ResizeObserver(() => {
      const { scrollHeight, clientHeight, scrollWidth, clientWidth } = element
      setTruncated(scrollHeight > clientHeight + 1 || scrollWidth > clientWidth + 1)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [title])
  return (
    <h2
      ref={heading}
      className="article-title"
      dir={ownDirection(title)}
      data-expanded={isExpanded || undefined}
    >
      {title}
      {isTruncated && (
        <ControlTooltip side="top" align="start" sideOffset={6} delay={250} className="article-title-tooltip">
          {title}
        </ControlTooltip>
      )}
    </h2>
  )
}

/** Code and formulas on lines of their own. */
const sources = /```[\s\S]*?```|^[ \t>]*\$\$[\s\S]*?\$\$/gm

/** The plain text of an article without the leading title, which is shown above it. */
export function articlePreviewText(markdown: string, title: string): string {
  const text = plainText(withoutHiddenText(markdown).replace(sources, ' '), ' ')
  const repeated = [title, plainText(title)].find((start) => text.startsWith(start)) ?? ''
  return text.slice(repeated.length).trim()
}
