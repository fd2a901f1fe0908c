import { type ComponentProps, type MouseEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { PhotoViewer } from '../photos/PhotoViewer.tsx'

interface MarkdownImageProps {
  src: string
  alt: string
}

/** A picture of a note, cut to a strip. A click shows all of it. */
export function MarkdownImage({ src, alt }: MarkdownImageProps) {
  const { t } = useTranslation()
  const [Viewer, setViewer] = useState<typeof PhotoViewer>()
  const open = async (event: MouseEvent) => {
    event.stopPropagation()
    try {
      const { PhotoViewer } = await import('../photos/PhotoViewer.tsx')
      setViewer(() => PhotoViewer)
    } catch {
      window.open(src, '_blank', 'noopener')
    }
  }
  return (
    <span className="markdown-image-wrapper">
      <button type="button" aria-label={alt || t('preview')} onClick={open}>
        <NoteImage src={src} alt={alt} />
      </button>
      {Viewer && <Viewer photos={[{ src, alt }]} onClose={() => setViewer(undefined)} />}
    </span>
  )
}

/** Whoever keeps a picture learns nothing of the note that shows it. */
export const NoteImage = ({ alt, ...rest }: ComponentProps<'img'>) => (
  <img alt={alt} loading="lazy" decoding="async" referrerPolicy="no-referrer" {...rest} />
)
