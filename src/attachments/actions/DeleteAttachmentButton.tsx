import { useContext } from 'react'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { TipsPopover } from '../../ui/overlays/dialogs/TipsPopover.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { ComposedNote } from './ComposedNote.ts'
import { deleteAttachment } from './deleteAttachment.ts'

interface DeleteAttachmentButtonProps {
  file: ComposerFile
  className?: string
  /** In pixels. */
  size?: number
  onDeleted?: (file: ComposerFile) => void
}

export function DeleteAttachmentButton({
  file,
  className,
  size = 20,
  onDeleted,
}: DeleteAttachmentButtonProps) {
  const { t } = useTranslation()
  const composed = useContext(ComposedNote)
  return (
    <TipsPopover
      content={t('this-operation-will-be-delete-resource-are-you-sure')}
      onConfirm={() =>
        runWithToast(deleteAttachment(file, composed?.noteId ?? '', onDeleted), { autoAlert: false })
      }
    >
      <button
        type="button"
        className={classes('file-change', className)}
        style={{ width: size, height: size }}
        aria-label={t('delete')}
        onClick={(event) => {
          event.stopPropagation()
          // The tile is gone then, and with it the question: nothing is deleted.
          composed?.leaveToText(file)
        }}
      >
        <IconlyFlatIcon name="close" width={size * 0.7} />
      </button>
    </TipsPopover>
  )
}
