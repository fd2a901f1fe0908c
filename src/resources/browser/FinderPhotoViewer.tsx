import { onDemand } from '../../ui/onDemand.tsx'
import type { useLightbox } from './useLightbox.ts'

const PhotoViewer = onDemand(async () => (await import('../../markdown/photos/PhotoViewer.tsx')).PhotoViewer)

/** The photo viewer for the `sliderProps` of `useLightbox`. */
export const FinderPhotoViewer = ({
  images,
  index,
  visible,
  onClose,
  onIndexChange,
}: ReturnType<typeof useLightbox>['sliderProps']) =>
  visible && (
    <PhotoViewer photos={images} index={index} isOpen onOpenChange={onClose} onIndexChange={onIndexChange} />
  )
