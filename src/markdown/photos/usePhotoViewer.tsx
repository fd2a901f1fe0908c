import { type ReactNode, useState } from 'react'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import type { Photo, PhotoViewer } from './PhotoViewer.tsx'

/** Opens photos in the full-screen viewer, whose code loads on first use. */
export function usePhotoViewer(photos: Photo[]): { open: (index?: number) => void; viewer: ReactNode } {
  const [opened, setOpened] = useState<{ Viewer: typeof PhotoViewer; index: number }>()
  const open = async (index = 0) => {
    try {
      const { PhotoViewer } = await import('./PhotoViewer.tsx')
      setOpened({ Viewer: PhotoViewer, index })
    } catch {
      window.open(photos[index]?.src, '_blank', 'noopener')
    }
  }
  return {
    open,
    viewer: opened && (
      // biome-ignore lint/a11y: not a control: React events bubble from the viewer's portal to the card that opened it
      <span onClick={stopPropagation} onDoubleClick={stopPropagation} onContextMenu={stopPropagation}>
        <opened.Viewer photos={photos} index={opened.index} onClose={() => setOpened(undefined)} />
      </span>
    ),
  }
}
