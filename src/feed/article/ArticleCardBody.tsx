import { useMemo } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { noteCoverImage } from '../noteText/noteCoverImage.ts'
import { ArticleCardTitle } from './ArticleCardTitle.tsx'
import { ArticleCover } from './ArticleCover.tsx'
import { articlePreviewText } from './articlePreviewText.ts'
import './article.css'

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
