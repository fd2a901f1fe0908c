import { observer } from 'mobx-react-lite'
import { AttachmentAction } from '../actions/AttachmentAction.tsx'
import { downloadFile } from '../actions/DownloadAttachmentButton.tsx'
import { type ComposerFile, hasFailed } from '../ComposerFile.ts'
import { FileIcon } from './FileIcon.tsx'

interface FileTileProps {
  file: ComposerFile
  /** Read-only. */
  preview: boolean
  onDelete?: (file: ComposerFile) => void
}

/** A file without an image preview or player. */
export const FileTile = observer(function FileTile({ file, preview, onDelete }: FileTileProps) {
  const { name } = file
  const label = (
    <>
      <FileIcon path={name} size={28} isLoading={file.uploadPromise.loading.value} />
      <bdi className="file-name">{name}</bdi>
    </>
  )
  if (preview) {
    return (
      <button type="button" className="file-tile" title={name} onClick={(event) => downloadFile(event, file)}>
        {label}
      </button>
    )
  }
  return (
    <div className="file-tile" title={name} data-failed={hasFailed(file) || undefined}>
      {label}
      <AttachmentAction file={file} preview={false} onDelete={onDelete} />
    </div>
  )
})
