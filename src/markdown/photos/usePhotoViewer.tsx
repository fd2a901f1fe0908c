import { type ReactNode, useState } from 'react'
import { stay } from '../../ui/controls/stay.ts'
import type { Photo, PhotoViewer } from './PhotoViewer.tsx'

/** Lets people open photos on the whole screen. The viewer's code loads with the first one. */
export function usePhotoViewer(photos: Photo[]): { open: (index?: number) => void; viewer: ReactNode } {
  const [shown, setShown] = useState<{ Viewer: typeof PhotoViewer; index: number }>()
  const open = async (index = 0) => {
    try {
      const { PhotoViewer } = await import('./PhotoViewer.tsx')
      setShown({ Viewer: PhotoViewer, index })
    } catch {
      window.open(photos[index]?.src, '_blank', 'noopener')
    }
  }
  return {
    open,
    viewer: shown && (
      // biome-ignore lint/a11y: no control: what is done in the viewer must not reach the card that it belongs to
      <span onClick={stay} onDoubleClick={stay} onContextMenu={stay}>
        <shown.Viewer photos={photos} index={shown.index} onClose={() => setShown(undefined)} />
      </span>
    ),
  }
}
