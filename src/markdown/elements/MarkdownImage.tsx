import type { ComponentProps, MouseEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePhotoViewer } from '../photos/usePhotoViewer.tsx'

interface MarkdownImageProps {
  src: string
  alt: string
  width?: number
  height?: number
}

/** A picture of a note, cut to a strip. A click shows all of it. */
export function MarkdownImage({ src, alt, width, height }: MarkdownImageProps) {
  const { t } = useTranslation()
  const { open, viewer } = usePhotoViewer([{ src, alt }])
  const press = (event: MouseEvent) => {
    event.stopPropagation()
    open()
  }
  return (
    <span className="markdown-image-wrapper">
      <button type="button" aria-label={alt || t('preview')} onClick={press}>
        <NoteImage src={src} alt={alt} width={width} height={height} />
      </button>
      {viewer}
    </span>
  )
}

/** Whoever keeps a picture learns nothing of the note that shows it. */
export const NoteImage = ({ alt, ...rest }: ComponentProps<'img'>) => (
  <img alt={alt} loading="lazy" decoding="async" referrerPolicy="no-referrer" {...rest} />
)
