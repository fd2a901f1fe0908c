import { useTranslation } from '../../texts/useTranslation.ts'
import { event as bus } from '../../transport/event.ts'
import { classes } from '../../ui/controls/classes.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { ComposerFile } from '../ComposerFile.ts'

interface InsertAttachmentButtonProps {
  file: ComposerFile
  className?: string
  /** In pixels. */
  size?: number
}

/** Uses the stored path, since `preview` may be a blob URL, which is only valid until the page is closed. */
const markdownImage = ({ name, uploadPromise }: ComposerFile) =>
  `![${name.replace(/[[\]\\]/g, '\\$&')}](${uploadPromise.value})`

export function InsertAttachmentButton({ file, className, size = 20 }: InsertAttachmentButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classes('file-change', className)}
      style={{ width: size, height: size }}
      aria-label={t('insert-context')}
      onClick={(event) => {
        event.stopPropagation()
        bus.emit('editor:insert', markdownImage(file))
      }}
    >
      <Icon icon="material-symbols:variable-insert-outline-rounded" width={size * 0.7} />
      <ControlTooltip>{t('insert-context')}</ControlTooltip>
    </button>
  )
}
