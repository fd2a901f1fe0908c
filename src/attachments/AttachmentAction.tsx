import { observer } from 'mobx-react-lite'
import type { ComposerFile } from './ComposerFile.ts'
import { DownloadAttachmentButton } from './DownloadAttachmentButton.tsx'
import { lateCode, useLateCode } from './lateCode.ts'

/** Its question brings more code than a feed needs that is only read. */
const deleteButton = lateCode(
  async () => (await import('./DeleteAttachmentButton.tsx')).DeleteAttachmentButton,
)

interface AttachmentActionProps {
  file: ComposerFile
  /** The note is only read. */
  preview: boolean
  onDelete?: (file: ComposerFile) => void
}

/** Readers take a file with them. Writers remove it, once it is there. */
export const AttachmentAction = observer(function AttachmentAction({
  file,
  preview,
  onDelete,
}: AttachmentActionProps) {
  const DeleteAttachmentButton = useLateCode(deleteButton, !preview)
  if (preview) return <DownloadAttachmentButton file={file} />
  if (!DeleteAttachmentButton || file.uploadPromise.loading.value) return null
  return <DeleteAttachmentButton file={file} onDeleted={onDelete} />
})
