import { useMemo, useState } from 'react'
import { fnv1aHash } from '../../contracts/notes/fnv1aHash.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { safeMediaUrl } from '../../markdown/render/safeUrl.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { noteCoverImage } from '../noteText/noteImages.ts'
import { generatedCoverStyles } from './generatedCoverStyles.ts'

interface ArticleCoverProps {
  note: Pick<LegacyNote, 'id' | 'content' | 'attachments' | 'metadata' | 'createdAt' | 'coverSeed'>
  title: string
  /** For cards in rows of equal height. */
  equalHeight?: boolean
  /** Generates a cover for notes without an image. */
  showAutoCover?: boolean
}

export function ArticleCover({ note, title, equalHeight = false, showAutoCover = true }: ArticleCoverProps) {
  const { id, content, attachments, metadata, createdAt, coverSeed } = note
  const [failed, setFailed] = useState<string>()
  const [loaded, setLoaded] = useState<string>()
  const url = useMemo(
    () => safeMediaUrl(noteCoverImage({ content, attachments, metadata })),
    [content, attachments, metadata],
  )

  const hasImage = url && url !== failed
  if (!hasImage && !showAutoCover) return null
  return (
    <div className="article-cover" data-equal-height={equalHeight || undefined}>
      {hasImage ? (
        <img
          key={url}
          src={url}
          alt=""
          loading="lazy"
          decoding="async"
          referrerPolicy="no-referrer"
          data-loaded={url === loaded || undefined}
          onLoad={() => setLoaded(url)}
          onError={() => setFailed(url)}
        />
      ) : (
        <GeneratedCover
          seed={coverSeed ?? fnv1aHash(String(id || title))}
          title={title}
          createdAt={createdAt}
        />
      )}
    </div>
  )
}

interface GeneratedCoverProps {
  /** Selects the style and the number on the cover. */
  seed: number
  title: string
  createdAt: Date | string | number | null | undefined
}

/** The index of the style that shows the title instead of a number. */
const titledStyle = 4

const firstWords = (title: string) => title.trim().split(/\s+/, 4).join(' ')

function GeneratedCover({ seed, title, createdAt }: GeneratedCoverProps) {
  const { t } = useTranslation()
  const variant = seed % generatedCoverStyles.length
  const style = generatedCoverStyles[variant]
  if (!style) return null
  const { a, b, pattern, label, textAlign, decorations } = style
  const [number, year] = coverLabel(seed, createdAt)
  const background = `${pattern(style)}, linear-gradient(145deg, ${a}, ${b})`
  return (
    <div aria-hidden="true" className="generated-cover" style={{ background }}>
      {decorations.map((decoration) => (
        <span key={decoration} data-decoration={decoration} />
      ))}
      <span
        className="cover-label"
        data-titled={variant === titledStyle || undefined}
        style={{ placeSelf: label.join(' '), textAlign }}
      >
        {variant === titledStyle ? (
          firstWords(title) || t('untitled')
        ) : (
          <>
            {number}
            <i>/</i>
            {year}
          </>
        )}
      </span>
    </div>
  )
}

/** The text on a generated cover: a number derived from the note, and the year of its creation. */
export function coverLabel(
  seed: number,
  createdAt: Date | string | number | null | undefined,
): [string, string] {
  const year = createdAt ? new Date(createdAt).getFullYear() : Number.NaN
  const twoDigits = (number: number) => String(number % 100).padStart(2, '0')
  return [twoDigits((seed % 97) + 1), Number.isNaN(year) ? '∞' : twoDigits(year)]
}
