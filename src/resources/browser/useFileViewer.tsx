import { useState } from 'react'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { FinderPhotoViewer } from './FinderPhotoViewer.tsx'
import { FinderPreviewModal } from './FinderPreviewModal.tsx'
import { useLightbox } from './useLightbox.ts'

/** Opens the files of a view: a picture in the photo viewer, any other in a dialog. Render `viewer` beside the view. */
export function useFileViewer(items: readonly Attachment[], loadMore?: () => void) {
  const [previewed, setPreviewed] = useState<Attachment>()
  const { openImage, sliderProps } = useLightbox(items, loadMore)
  return {
    openFile: (item: Attachment) => (attachmentKind(item) === 'image' ? openImage(item) : setPreviewed(item)),
    viewer: (
      <>
        <FinderPreviewModal item={previewed} onClose={() => setPreviewed(undefined)} />
        <FinderPhotoViewer {...sliderProps} />
      </>
    ),
  }
}
