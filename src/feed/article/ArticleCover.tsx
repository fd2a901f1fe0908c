import { useMemo, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { mediaAddress } from '../../markdown/view/reading/safeAddress.ts'
import { fnv1aHash } from '../noteText/fnv1aHash.ts'
import { noteCoverImage } from '../noteText/noteCoverImage.ts'
import { GeneratedCover } from './GeneratedCover.tsx'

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
