import { useState } from 'react'
import Lightbox from 'yet-another-react-lightbox'
import Zoom from 'yet-another-react-lightbox/plugins/zoom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stay } from '../../ui/controls/stay.ts'
import 'yet-another-react-lightbox/styles.css'
import { BackAwareModal } from '../../ui/controls/navigation-overlays/BackAwareModal.tsx'
import './photoViewer.css'

export interface Photo {
  src: string
  alt?: string
}

interface PhotoViewerProps {
  photos: Photo[]
  /** The photo to begin with. */
  index?: number
  onClose: () => void
}

/** The card that shows the photos would take a press on one of them for its own. */
/** Shows photos on the whole screen. In a modal, so that Escape and the back button close it before what is below. */
export function PhotoViewer({ photos, index = 0, onClose }: PhotoViewerProps) {
  const { t } = useTranslation()
  const [root, setRoot] = useState<HTMLElement | null>(null)
  const none = photos.length < 2 ? () => null : undefined
  return (
    <BackAwareModal
      isOpen
      onOpenChange={onClose}
      size="full"
      hideCloseButton
      aria-label={t('preview')}
      onClick={stay}
      onDoubleClick={stay}
      onContextMenu={stay}
      classNames={{ wrapper: 'photo-viewer', base: 'photo-viewer-frame' }}
    >
      <div ref={setRoot} />
      {root && (
        <Lightbox
          open
          close={onClose}
          index={index}
          slides={photos}
          plugins={[Zoom]}
          portal={{ root }}
          carousel={{ finite: true }}
          controller={{ closeOnBackdropClick: true, closeOnPullDown: true }}
          render={{ buttonPrev: none, buttonNext: none }}
          labels={{ Close: t('close'), Next: t('next-page'), Previous: t('previous-page') }}
        />
      )}
    </BackAwareModal>
  )
}
