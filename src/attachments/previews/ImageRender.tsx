import type { CSSProperties } from 'react'
import { usePhotoViewer } from '../../markdown/photos/usePhotoViewer.tsx'
import { AttachmentReorderList } from '../AttachmentReorderList.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { attachmentFileUrl } from '../fileUrls.ts'
import { ImageTile } from './ImageTile.tsx'

export interface ImageRenderProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** Read-only. */
  preview?: boolean
  /** The maximum number of images in a row. By default, as many as fit. */
  columns?: number
  onReorder?: (files: ComposerFile[]) => void
  onDelete?: (file: ComposerFile) => void
}

/** The images among a note's files. */
export function ImageRender({ files, preview = false, columns, onReorder, onDelete }: ImageRenderProps) {
  const images = files.filter(({ previewType }) => previewType === 'image')
  const { open, viewer } = usePhotoViewer(
    images.map((file) => ({ src: attachmentFileUrl(file.preview), alt: file.name })),
  )
  const style: CSSProperties & Record<'--tiles-in-row', number | undefined> = { '--tiles-in-row': columns }
  return (
    <>
      <AttachmentReorderList
        files={files}
        type="image"
        preview={preview}
        className={preview ? 'attachment-image-grid' : 'attachment-row'}
        style={style}
        renderItem={(file) => (
          <ImageTile
            file={file}
            preview={preview}
            onOpen={() => open(images.indexOf(file))}
            onDelete={onDelete}
          />
        )}
        onReorder={onReorder}
      />
      {viewer}
    </>
  )
}
