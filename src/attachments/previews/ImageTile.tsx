import { observer } from 'mobx-react-lite'
import { type MouseEvent, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AttachmentAction } from '../actions/AttachmentAction.tsx'
import { CopyImageButton } from '../actions/CopyImageButton.tsx'
import { InsertAttachmentButton } from '../actions/InsertAttachmentButton.tsx'
import { type ComposerFile, hasFailed } from '../ComposerFile.ts'
import { ImageThumbnail } from './ImageThumbnail.tsx'

interface ImageTileProps {
  file: ComposerFile
  /** Read-only. */
  preview: boolean
  onOpen: () => void
  onDelete?: (file: ComposerFile) => void
}

export const ImageTile = observer(function ImageTile({ file, preview, onOpen, onDelete }: ImageTileProps) {
  const { t } = useTranslation()
  const [isActive, setActive] = useState(false)
  const isUploading = file.uploadPromise.loading.value
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    onOpen()
  }
  const activate = () => setActive(true)
  return (
    <div className="image-tile" data-failed={hasFailed(file) || undefined}>
      <button
        type="button"
        data-row-handle
        className="image-tile-open"
        aria-label={`${t('preview')} · ${file.name}`}
        aria-keyshortcuts={preview ? undefined : 'Alt+ArrowLeft Alt+ArrowRight'}
        onPointerEnter={activate}
        onFocus={activate}
        onClick={open}
      >
        <ImageThumbnail src={file.preview} />
      </button>
      {isUploading && <Icon icon="tabler:cloud-upload" width={40} className="upload-mark" />}
      {/* Mounted on hover or focus: a feed contains hundreds of images. */}
      {preview && isActive && <CopyImageButton file={file} className="copy-image" />}
      {!preview && !isUploading && !hasFailed(file) && (
        <InsertAttachmentButton file={file} className="insert-image" />
      )}
      {(!preview || isActive) && <AttachmentAction file={file} preview={preview} onDelete={onDelete} />}
    </div>
  )
})
