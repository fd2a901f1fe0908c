import { useEffect } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import type { useLightbox } from './useLightbox.ts'

const PhotoViewer = onDemand(async () => (await import('../../markdown/photos/PhotoViewer.tsx')).PhotoViewer)

type FinderPhotoViewerProps = ReturnType<typeof useLightbox>['sliderProps']

/** The photo viewer for the `sliderProps` of `useLightbox`. */
export function FinderPhotoViewer(props: FinderPhotoViewerProps) {
  const { images, index, visible, onClose, onIndexChange } = props
  useEffect(() => {
    void idleTime().then(PhotoViewer.whenLoaded)
  }, [])
  return (
    visible && (
      <PhotoViewer
        photos={images}
        index={index}
        isOpen
        onOpenChange={onClose}
        onIndexChange={onIndexChange}
      />
    )
  )
}
