import { observer } from 'mobx-react-lite'
import { type MouseEvent, useState } from 'react'
import { useTranslation } from '../texts/useTranslation.ts'
import { Icon } from '../ui/icons/Icon.tsx'
import { AttachmentAction } from './AttachmentAction.tsx'
import { type ComposerFile, hasFailed } from './ComposerFile.ts'
import { CopyImageButton } from './CopyImageButton.tsx'
import { ImageThumbnail } from './ImageThumbnail.tsx'
import { InsertAttachmentButton } from './InsertAttachmentButton.tsx'

interface ImageTileProps {
  file: ComposerFile
  /** The note is only read. */
  preview: boolean
  onOpen: () => void
  onDelete?: (file: ComposerFile) => void
}

export const ImageTile = observer(function ImageTile({ file, preview, onOpen, onDelete }: ImageTileProps) {
  const { t } = useTranslation()
  const [isUsed, setUsed] = useState(false)
  const isUploading = file.uploadPromise.loading.value
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    onOpen()
  }
  const use = () => setUsed(true)
  return (
    <div className="image-tile" data-failed={hasFailed(file) || undefined}>
      <button
        type="button"
        data-row-handle
        className="image-tile-open"
        aria-label={`${t('preview')} · ${file.name}`}
        aria-keyshortcuts={preview ? undefined : 'Alt+ArrowLeft Alt+ArrowRight'}
        onPointerEnter={use}
        onFocus={use}
        onClick={open}
      >
        <ImageThumbnail src={file.preview} />
      </button>
      {isUploading && <Icon icon="tabler:cloud-upload" width={40} className="upload-mark" />}
      {/* A feed shows hundreds of pictures, and people point at few. */}
      {preview && isUsed && <CopyImageButton file={file} className="copy-image" />}
      {!preview && !isUploading && !hasFailed(file) && (
        <InsertAttachmentButton file={file} className="insert-image" />
      )}
      {(!preview || isUsed) && <AttachmentAction file={file} preview={preview} onDelete={onDelete} />}
    </div>
  )
})
