import { observer } from 'mobx-react-lite'
import { onDemand } from '../../ui/onDemand.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { DownloadAttachmentButton } from './DownloadAttachmentButton.tsx'

/** Loaded on demand: its confirmation popover is not needed to read a feed. */
const DeleteAttachmentButton = onDemand(
  async () => (await import('./DeleteAttachmentButton.tsx')).DeleteAttachmentButton,
)

interface AttachmentActionProps {
  file: ComposerFile
  /** Read-only. */
  preview: boolean
  onDelete?: (file: ComposerFile) => void
}

/** Downloads the file in a read-only note. Deletes it in the composer, once it is uploaded. */
export const AttachmentAction = observer(function AttachmentAction({
  file,
  preview,
  onDelete,
}: AttachmentActionProps) {
  if (preview) return <DownloadAttachmentButton file={file} />
  if (file.uploadPromise.loading.value) return null
  return <DeleteAttachmentButton file={file} onDeleted={onDelete} />
})
