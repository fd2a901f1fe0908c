import { useMemo, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { mediaAddress } from '../../markdown/reading/safeAddress.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { fnv1aHash } from '../noteText/fnv1aHash.ts'
import { noteCoverImage } from '../noteText/noteCoverImage.ts'
import { coverLabel } from './coverLabel.ts'
import { generatedCoverStyles } from './generatedCoverStyles.ts'

interface ArticleCoverProps {
  note: Pick<LegacyNote, 'id' | 'content' | 'attachments' | 'metadata' | 'createdAt'>
  title: string
  /** The card is one of a row of equal height. */
  equalHeight?: boolean
  /** Notes without a picture get a cover of their own. */
  showAutoCover?: boolean
}

export function ArticleCover({ note, title, equalHeight = false, showAutoCover = true }: ArticleCoverProps) {
  const { id, content, attachments, metadata, createdAt } = note
  const [failed, setFailed] = useState<string>()
  const [loaded, setLoaded] = useState<string>()
  const address = useMemo(
    () => mediaAddress(noteCoverImage({ content, attachments, metadata })),
    [content, attachments, metadata],
  )

  const hasPicture = address && address !== failed
  if (!hasPicture && !showAutoCover) return null
  return (
    <div className="article-cover" data-equal-height={equalHeight || undefined}>
      {hasPicture ? (
        <img
          key={address}
          src={address}
          alt=""
          loading="lazy"
          decoding="async"
          referrerPolicy="no-referrer"
          data-loaded={address === loaded || undefined}
          onLoad={() => setLoaded(address)}
          onError={() => setFailed(address)}
        />
      ) : (
        <GeneratedCover seed={fnv1aHash(String(id || title))} title={title} createdAt={createdAt} />
      )}
    </div>
  )
}

interface GeneratedCoverProps {
  /** Chooses the cover. */
  seed: number
  title: string
  createdAt: Date | string | number | null | undefined
}

/** The one that says the title instead of a number. */
const titled = 4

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
        data-titled={variant === titled || undefined}
        style={{ placeSelf: label.join(' '), textAlign }}
      >
        {variant === titled ? (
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
