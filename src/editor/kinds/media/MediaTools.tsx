import './media.css'
import { useEditorReadOnly } from 'platejs/react'
import { MediaPreviewOverlay } from './MediaPreviewOverlay.tsx'
import { MediaSizeTools } from './MediaSizeTools.tsx'
import { MediaToolbar } from './MediaToolbar.tsx'

/** What enlarges and changes pictures and other media. There is one for the editor, and none for each medium. */
export function MediaTools() {
  const isReadOnly = useEditorReadOnly()
  return (
    <>
      {!isReadOnly && <MediaSizeTools />}
      {!isReadOnly && <MediaToolbar />}
      <MediaPreviewOverlay />
    </>
  )
}
