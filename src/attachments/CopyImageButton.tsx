import type { MouseEvent } from 'react'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/Toast.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { classes } from '../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../ui/icons/IconlyFlatIcon.tsx'
import type { ComposerFile } from './ComposerFile.ts'
import { copyImage } from './copyImage.ts'

interface CopyImageButtonProps {
  file: ComposerFile
  className?: string
}

export function CopyImageButton({ file, className }: CopyImageButtonProps) {
  const { t } = useTranslation()
  const copy = async (event: MouseEvent) => {
    event.preventDefault()
    event.stopPropagation()
    const source = file.uploadPromise.value || file.preview
    if (!source) return
    const toast = RootStore.Get(ToastPlugin)
    if (await copyImage(source)) toast.success(t('operation-success'))
    else toast.error(t('operation-failed'))
  }
  return (
    <button
      type="button"
      className={classes('icon-button attachment-action', className)}
      aria-label={t('copy-image')}
      title={t('copy-image')}
      onClick={copy}
    >
      <IconlyFlatIcon name="copy" width={14} />
    </button>
  )
}
