import type { ReactNode } from 'react'
import type { DialogOptions } from '../../../stores/DialogStore.ts'
import { useCloseDialog } from '../../../stores/useCloseDialog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../controls/buttons/Button.tsx'
import { useAsyncAction } from '../../controls/buttons/useAsyncAction.ts'
import { DialogStandaloneStore } from './DialogStandaloneStore.tsx'

interface TipsDialogOptions
  extends TipsDialogProps,
    Pick<DialogOptions, 'size' | 'instantExit' | 'finalFocus'> {
  title: string
  /** Only the buttons close the dialog. */
  preventClose?: boolean
  /** Called once, however the dialog closes. */
  onClose?: () => void
}

/** Asks for confirmation, above any open dialog. */
export async function showTipsDialog({
  title,
  size = 'md',
  preventClose = false,
  instantExit,
  finalFocus,
  onClose,
  ...question
}: TipsDialogOptions) {
  DialogStandaloneStore.show({
    size,
    title,
    preventClose,
    instantExit,
    finalFocus,
    onClose,
    content: <TipsDialog {...question} />,
  })
}

interface TipsDialogProps {
  /** The question. */
  content: ReactNode
  /** The dialog closes after this resolves. It stays open if this rejects, once the caller has said why. */
  onConfirm?: () => unknown
  onCancel?: () => void
  /** Replaces the buttons. They must close the dialog themselves. */
  buttonSlot?: ReactNode
}

export function TipsDialog({ content, onConfirm, onCancel, buttonSlot }: TipsDialogProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [isConfirming, confirm] = useAsyncAction(async () => {
    try {
      await onConfirm?.()
    } catch {
      // The caller has reported the error.
      return
    }
    closeDialog()
  })
  const cancel = () => {
    closeDialog()
    onCancel?.()
  }

  return (
    <div className="flex flex-col gap-6">
      <div className="text-pretty leading-relaxed">{content}</div>
      <div className="flex flex-wrap justify-end gap-2">
        {buttonSlot ?? (
          <>
            <Button onClick={cancel}>{t('cancel')}</Button>
            <AsyncButton variant="danger" isLoading={isConfirming} onClick={() => confirm().catch(() => {})}>
              {t('confrim')}
            </AsyncButton>
          </>
        )}
      </div>
    </div>
  )
}
