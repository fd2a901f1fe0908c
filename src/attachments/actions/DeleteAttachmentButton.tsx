import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { PromiseState } from '../../stores/state/PromiseState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { TipsPopover } from '../../ui/overlays/dialogs/TipsPopover.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { deleteAttachment } from './deleteAttachment.ts'

interface DeleteAttachmentButtonProps {
  file: ComposerFile
  className?: string
  /** In pixels. */
  size?: number
  onDeleted?: (file: ComposerFile) => void
}

export const DeleteAttachmentButton = observer(function DeleteAttachmentButton({
  file,
  className,
  size = 20,
  onDeleted,
}: DeleteAttachmentButtonProps) {
  const { t } = useTranslation()
  const [deletion] = useState(() => new PromiseState({ function: deleteAttachment }))
  return (
    <TipsPopover
      content={t('this-operation-will-be-delete-resource-are-you-sure')}
      isLoading={deletion.loading.value}
      onConfirm={() => deletion.call(file, onDeleted)}
    >
      <button
        type="button"
        className={classes('file-change', className)}
        style={{ width: size, height: size }}
        aria-label={t('delete')}
        onClick={(event) => event.stopPropagation()}
      >
        <IconlyFlatIcon name="close" width={size * 0.7} />
      </button>
    </TipsPopover>
  )
})
