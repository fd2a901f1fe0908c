import { createContext, use, useState } from 'react'
import Lightbox from 'yet-another-react-lightbox'
import Zoom from 'yet-another-react-lightbox/plugins/zoom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { doubleTapTime } from '../../ui/gestures/trackPress.ts'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import 'yet-another-react-lightbox/styles.css'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import './photoViewer.css'

export interface Photo {
  src: string
  alt?: string
  /** Of the image, such as that of a drawing, which the dark theme inverts. */
  className?: string
  /** For files whose format the browser may not know, such as HEIC. */
  downloadUrl?: string
}

interface PhotoViewerProps {
  photos: Photo[]
  /** The photo to show first. */
  index?: number
  /** Called with the photo on screen. For a list that can change meanwhile, pass it back as `index`. */
  onIndexChange?: (index: number) => void
  onOpenChange: (isOpen: boolean) => void
}

/**
 * A full-screen photo viewer. It is a modal, so that Escape and the back button close it first, and its events do not
 * reach the card that opened it.
 */
export function PhotoViewer({ photos, index = 0, onIndexChange, onOpenChange }: PhotoViewerProps) {
  const { t } = useTranslation()
  const [root, setRoot] = useState<HTMLElement | null>(null)
  // The second half of a double tap would close what the first has opened.
  const closeOnBackdropClick = useDelayedFlag(true, doubleTapTime)
  const noButton = photos.length < 2 ? () => null : undefined
  return (
    <BackAwareModal
      isOpen
      onOpenChange={onOpenChange}
      size="full"
      hideCloseButton
      aria-label={t('preview')}
      onClick={stopPropagation}
      onDoubleClick={stopPropagation}
      onContextMenu={stopPropagation}
      classNames={{ wrapper: 'photo-viewer', base: 'photo-viewer-frame' }}
    >
      <div ref={setRoot} />
      {root && (
        <Lightbox
          open
          close={() => onOpenChange(false)}
          index={index}
          on={{ view: ({ index }) => onIndexChange?.(index) }}
          slides={photos}
          plugins={[Zoom]}
          // The modal returns the focus. The library would do it, too, and scroll the folded note that the photo is in.
          portal={{ root, container: { onFocus: undefined } }}
          carousel={{ finite: true, imageProps: ({ className }: Partial<Photo>) => ({ className }) }}
          controller={{ closeOnBackdropClick, closeOnPullDown: true }}
          render={{
            buttonPrev: noButton,
            buttonNext: noButton,
            slideContainer: ({ slide, children }) => <SlidePhoto value={slide}>{children}</SlidePhoto>,
            iconError: () => <LostPhoto />,
          }}
          labels={{ Close: t('close'), Next: t('next-page'), Previous: t('previous-page') }}
        />
      )}
    </BackAwareModal>
  )
}

/** The photo of the slide around a component. The neighbours of the current slide are mounted, too. */
const SlidePhoto = createContext<Partial<Photo>>({})

/** Stands in the place of a photo that the browser can't show. */
function LostPhoto() {
  const { t } = useTranslation()
  const { alt, downloadUrl } = use(SlidePhoto)
  return (
    <div className="lost-photo">
      {alt && (
        <p>
          <bdi>{alt}</bdi>
        </p>
      )}
      <p>{t('preview-not-loaded')}</p>
      {downloadUrl && (
        <a
          className="button"
          data-variant="primary"
          href={downloadUrl}
          download={alt}
          target="_blank"
          rel="noopener noreferrer"
        >
          {t('download')}
        </a>
      )}
    </div>
  )
}
