import { useState } from 'react'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { isLocalFile, withQuery } from '../fileUrls.ts'

const fallback = '/image-fallback.svg'

/** The URLs to try in order: the thumbnail, the image itself, and a placeholder. */
function sourcesOf(address: string): string[] {
  if (isLocalFile(address)) return [address, fallback]
  const url = apiUrl(address)
  return [withQuery(url, 'thumbnail=true'), url, fallback]
}

interface ImageThumbnailProps {
  src: string
  className?: string
}

export function ImageThumbnail({ src, className }: ImageThumbnailProps) {
  const [failed, setFailed] = useState({ src, count: 0 })
  const sources = sourcesOf(src)
  const index = failed.src === src ? failed.count : 0
  return (
    <img
      src={sources[index]}
      alt=""
      className={className}
      loading="lazy"
      decoding="async"
      draggable={false}
      referrerPolicy="no-referrer"
      onError={() => setFailed({ src, count: Math.min(index + 1, sources.length - 1) })}
    />
  )
}
