import { observer } from 'mobx-react-lite'
import { AttachmentAction } from './AttachmentAction.tsx'
import { type ComposerFile, hasFailed } from './ComposerFile.ts'
import { downloadFile } from './downloadFile.ts'
import { FileIcon } from './FileIcon.tsx'

interface FileTileProps {
  file: ComposerFile
  /** The note is only read. */
  preview: boolean
  onDelete?: (file: ComposerFile) => void
}

/** A file that only other programs can show. */
export const FileTile = observer(function FileTile({ file, preview, onDelete }: FileTileProps) {
  const { name } = file
  const label = (
    <>
      <FileIcon path={name} size={28} isLoading={file.uploadPromise.loading.value} />
      <span className="file-name">{name}</span>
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
