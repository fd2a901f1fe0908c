import { observer } from 'mobx-react-lite'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { type ComposerFile, hasFailed } from '../ComposerFile.ts'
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

/** Downloads the file in a read-only note. Deletes it in the composer, once it is uploaded, or uploads it again. */
export const AttachmentAction = observer(function AttachmentAction({
  file,
  preview,
  onDelete,
}: AttachmentActionProps) {
  if (preview) return <DownloadAttachmentButton file={file} />
  if (file.uploadPromise.loading.value) return null
  return (
    <>
      {hasFailed(file) && file.uploadAgain && <UploadAgainButton onClick={file.uploadAgain} />}
      <DeleteAttachmentButton file={file} onDeleted={onDelete} />
    </>
  )
})

/** Without it, a recording would be lost with its upload. */
function UploadAgainButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className="file-change upload-again"
      aria-label={t('upload-again')}
      title={t('upload-again')}
      onClick={(event) => {
        event.stopPropagation()
        onClick()
      }}
    >
      <IconlyFlatIcon name="refresh" width={14} />
    </button>
  )
}
