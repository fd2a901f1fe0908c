import type { MouseEvent } from 'react'
import { openOrDownload } from '../../stores/files/openOrDownload.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { ComposerFile } from '../ComposerFile.ts'

interface DownloadAttachmentButtonProps {
  file: ComposerFile
  className?: string
}

export function DownloadAttachmentButton({ file, className }: DownloadAttachmentButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classes('icon-button attachment-action', className)}
      aria-label={t('download-attachment')}
      title={t('download')}
      onClick={(event) => downloadFile(event, file)}
    >
      <IconlyFlatIcon name="download" width={14} animate trigger="hover" />
    </button>
  )
}

/** Click handler of controls in a card, which would otherwise open the note. */
export function downloadFile(event: MouseEvent, { uploadPromise, preview }: ComposerFile) {
  event.preventDefault()
  event.stopPropagation()
  openOrDownload(apiUrl(uploadPromise.value || preview))
}
