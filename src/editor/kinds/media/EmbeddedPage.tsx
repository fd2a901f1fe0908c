import { useState } from 'react'
import { LinkCard } from '../../../markdown/elements/LinkCard.tsx'
import { safeLinkUrl } from '../../../markdown/render/safeUrl.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { videoOf } from './embedAddress.ts'

/** A page of another site: a player for videos, and else a link. Nothing loads from there before a click. */
export function EmbeddedPage({ url }: { url: string }) {
  const { t } = useTranslation()
  const [isPlaying, setPlaying] = useState(false)
  const href = safeLinkUrl(url)
  if (!href) return <span className="file">{url}</span>
  const video = videoOf(href)
  if (!video) return <LinkCard href={href} text={href} isBlock />
  if (isPlaying) {
    return (
      <iframe
        className="media-player"
        src={video.url}
        title={t('video')}
        // Its own origin, without the page's: the player can neither read the note nor leave its frame.
        sandbox="allow-scripts allow-same-origin allow-presentation"
        allow="fullscreen; picture-in-picture; encrypted-media"
        referrerPolicy="strict-origin-when-cross-origin"
      />
    )
  }
  return (
    <button type="button" className="media-player" onClick={() => setPlaying(true)}>
      <EditorIcon name="play" width={32} />
      <span>{new URL(href).host}</span>
    </button>
  )
}
