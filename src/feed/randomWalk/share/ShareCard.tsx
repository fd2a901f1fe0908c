import './shareCard.css'
import { type Ref, useState } from 'react'
import { attachmentFileUrl } from '../../../attachments/fileUrls.ts'
import type { Note } from '../../../contracts/notes/note.ts'
import { titleAboveText } from '../../../contracts/publishing/articleFacts.ts'
import { Printed } from '../../../markdown/elements/Printed.ts'
import { MarkdownRender } from '../../../markdown/MarkdownRender.tsx'
import { formatDay } from '../../../texts/dates/formatDay.ts'
import { ThemeScope } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { imageAttachments, isShort } from '../walkText.ts'
import type { ShareCardStyle } from './shareCardStyles.ts'

interface ShareCardProps {
  ref: Ref<HTMLElement>
  note: Pick<Note, 'type' | 'title' | 'content' | 'createdAt' | 'attachments'>
  heading: string
  excerpt: string
  style: ShareCardStyle
}

/** Characters. A longer note is shown whole, in place of its title and its beginning. */
const longNote = 600

/** A note as it is printed: whole, or if it is short and has a title, that one above its beginning. */
export function ShareCard({ ref, note, heading, excerpt, style }: ShareCardProps) {
  const isLong = note.content.length > longNote
  const isWhole = isLong || !titleAboveText(note)
  // The whole text brings its own pictures along.
  const cover = imageAttachments(note).find(({ path }) => !isWhole || !note.content.includes(path))
  const [isCoverLost, setCoverLost] = useState(false)
  return (
    <ThemeScope theme={style.theme} palette={`share-${style.id}`}>
      <article
        ref={ref}
        className={`share-card ${style.theme}`}
        data-share-style={style.id}
        data-long={isLong || undefined}
        data-whole={isWhole || undefined}
        data-short={(isWhole && isShort(note)) || undefined}
        // Nothing in it can be used: it is a picture already.
        inert
      >
        <p className="share-card-brand">QUENZO</p>
        <p className="share-card-kind">{note.type === 'NOTE' ? 'NOTE' : 'QUENZ'}</p>
        {!isWhole && <h3 dir="auto">{heading}</h3>}
        {cover && !isCoverLost && (
          <img
            className="share-card-cover"
            src={attachmentFileUrl(cover.path)}
            alt=""
            onError={() => setCoverLost(true)}
          />
        )}
        {isWhole ? (
          <Printed value>
            <MarkdownRender content={note.content} isShareMode largeSpacing />
          </Printed>
        ) : (
          <p className="share-card-excerpt" dir="auto">
            {excerpt}
          </p>
        )}
        <dl>
          <dt>DATE</dt>
          <dd>{formatDay(new Date(note.createdAt), 'day')}</dd>
          <dt>FROM</dt>
          <dd>RANDOM WALK</dd>
        </dl>
        <Barcode />
      </article>
    </ThemeScope>
  )
}

const bars = Array.from({ length: 34 }, (_, index) => (index % 4 === 0 ? 4 : 2))

const Barcode = () => (
  <div className="share-card-barcode">
    {bars.map((width, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change
      <i key={index} style={{ width }} />
    ))}
  </div>
)
