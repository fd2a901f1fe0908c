import type { CSSProperties } from 'react'
import { usePhotoViewer } from '../markdown/photos/usePhotoViewer.tsx'
import { AttachmentReorderList } from './AttachmentReorderList.tsx'
import { attachmentFileUrl } from './addresses/attachmentFileUrl.ts'
import type { ComposerFile } from './ComposerFile.ts'
import { ImageTile } from './ImageTile.tsx'
import './attachments.css'

export interface ImageRenderProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** The note is only read. */
  preview?: boolean
  /** The most pictures in a row; unless given, as many as there is room for. */
  columns?: number
  onReorder?: (files: ComposerFile[]) => void
  onDelete?: (file: ComposerFile) => void
}

/** The pictures among a note's files. */
export function ImageRender({ files, preview = false, columns, onReorder, onDelete }: ImageRenderProps) {
  const pictures = files.filter(({ previewType }) => previewType === 'image')
  const { open, viewer } = usePhotoViewer(
    pictures.map((file) => ({ src: attachmentFileUrl(file.preview), alt: file.name })),
  )
  const style: CSSProperties & Record<'--columns', number | undefined> = { '--columns': columns }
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
            onOpen={() => open(pictures.indexOf(file))}
            onDelete={onDelete}
          />
        )}
        onReorder={onReorder}
      />
      {viewer}
    </>
  )
}
