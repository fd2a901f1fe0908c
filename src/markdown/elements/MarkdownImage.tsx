import type { ComponentProps, MouseEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePhotoViewer } from '../photos/usePhotoViewer.tsx'
import { useFileWidth } from './useFileWidth.ts'
import { useImageSource } from './useImageSource.ts'

interface MarkdownImageProps {
  src: string
  alt: string
  width?: number
  height?: number
  className?: string
  /** What its author has written below it. */
  caption?: string
}

/** An image, cropped to a strip. A click opens it in the photo viewer. `width` is given if the author has chosen one. */
export function MarkdownImage({ src, alt, width, height, className, caption }: MarkdownImageProps) {
  const { t } = useTranslation()
  const { fileWidth, onLoad } = useFileWidth()
  const { open, viewer } = usePhotoViewer([{ src, alt, className }])
  const onClick = (event: MouseEvent) => {
    event.stopPropagation()
    open()
  }
  return (
    <span className="markdown-image-wrapper">
      <button type="button" aria-label={alt || t('preview')} onClick={onClick}>
        <NoteImage
          src={src}
          alt={alt}
          width={width}
          height={height}
          className={className}
          style={{ maxWidth: width ? undefined : fileWidth }}
          onLoad={onLoad}
        />
      </button>
      {caption && (
        <span dir="auto" className="image-caption">
          {caption}
        </span>
      )}
      {viewer}
    </span>
  )
}

/** Readers of a shared page get a copy that loads quickly. The photo viewer shows the file itself. */
export const pagePicture = (address: string) =>
  /\/api\/file\/[^?]+\?share=/.test(address) ? `${address}&page=true` : address

/** Sends no referrer: the image host must not learn the URL of the note. */
export const NoteImage = ({ src, alt, ...rest }: ComponentProps<'img'>) => (
  <img
    alt={alt}
    loading="lazy"
    decoding="async"
    referrerPolicy="no-referrer"
    data-src={src}
    {...useImageSource(src && pagePicture(src))}
    {...rest}
  />
)
