import { useImageSource } from '../../markdown/elements/useImageSource.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { isLocalFile, withQuery } from '../fileUrls.ts'

/** The URLs to try in order: the thumbnail, and the image itself. */
function sourcesOf(address: string): string[] {
  if (isLocalFile(address)) return [address]
  const url = apiUrl(address)
  return [withQuery(url, 'thumbnail=true'), url]
}

interface ImageThumbnailProps {
  src: string
  className?: string
}

export const ImageThumbnail = ({ src, className }: ImageThumbnailProps) => (
  <img
    alt=""
    className={className}
    loading="lazy"
    decoding="async"
    draggable={false}
    referrerPolicy="no-referrer"
    {...useImageSource(...sourcesOf(src))}
  />
)
