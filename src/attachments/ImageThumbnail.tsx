import { useState } from 'react'
import { apiUrl } from '../transport/apiOrigin.ts'
import { isLocalFile, withQuery } from './addresses/fileAddress.ts'

const missing = '/image-fallback.svg'

/** Where a small copy may lie, then the picture itself, and last what says that there is none. */
function sourcesOf(address: string): string[] {
  if (isLocalFile(address)) return [address, missing]
  const picture = apiUrl(address)
  return [withQuery(picture, 'thumbnail=true'), picture, missing]
}

interface ImageThumbnailProps {
  src: string
  className?: string
}

export function ImageThumbnail({ src, className }: ImageThumbnailProps) {
  const [failed, setFailed] = useState({ src, count: 0 })
  const sources = sourcesOf(src)
  const place = failed.src === src ? failed.count : 0
  return (
    <img
      src={sources[place]}
      alt=""
      className={className}
      loading="lazy"
      decoding="async"
      draggable={false}
      referrerPolicy="no-referrer"
      onError={() => setFailed({ src, count: Math.min(place + 1, sources.length - 1) })}
    />
  )
}
