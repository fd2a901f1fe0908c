import { type ReactNode, useEffect, useState } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import type { Photo } from './PhotoViewer.tsx'

const PhotoViewer = onDemand(async () => (await import('./PhotoViewer.tsx')).PhotoViewer)

/** Opens photos in the full-screen viewer. */
export function usePhotoViewer(photos: Photo[]): { open: (index?: number) => void; viewer: ReactNode } {
  const [opened, setOpened] = useState<number>()
  const close = () => setOpened(undefined)
  const hasPhotos = photos.length > 0
  useEffect(() => {
    if (hasPhotos) void idleTime().then(PhotoViewer.whenLoaded)
  }, [hasPhotos])
  return {
    open: (index = 0) => setOpened(index),
    viewer: opened !== undefined && (
      // biome-ignore lint/a11y: not a control: React events bubble from the viewer's portal to the card that opened it
      <span onClick={stopPropagation} onDoubleClick={stopPropagation} onContextMenu={stopPropagation}>
        <PhotoViewer photos={photos} index={opened} isOpen onOpenChange={close} />
      </span>
    ),
  }
}
