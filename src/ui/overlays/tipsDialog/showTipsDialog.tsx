import type { ReactNode } from 'react'
import type { DialogSize } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../controls/AsyncButton.tsx'
import { Button } from '../../controls/Button.tsx'
import { DialogStandaloneStore } from '../dialogs/DialogStandaloneStore.tsx'
import { useRunning } from './useRunning.ts'

interface TipsDialogOptions extends TipsDialogProps {
  title: string
  size?: DialogSize
}

/** Asks before something that can't be undone, above whatever dialog is open. */
export async function showTipsDialog({ title, size = 'md', ...question }: TipsDialogOptions) {
  RootStore.Get(DialogStandaloneStore).setData({
    isOpen: true,
    onlyContent: false,
    size,
    title,
    content: <TipsDialog {...question} />,
  })
}

interface TipsDialogProps {
  /** The question. */
  content: ReactNode
  /** The dialog closes once this is done, and stays when it fails: tell people yourself. */
  onConfirm?: () => unknown
  onCancel?: () => void
  /** Buttons of your own, which then close the dialog. */
  buttonSlot?: ReactNode
}

export function TipsDialog({ content, onConfirm, onCancel, buttonSlot }: TipsDialogProps) {
  const { t } = useTranslation()
  const [isConfirming, confirm] = useRunning(async () => {
    const dialog = RootStore.Get(DialogStandaloneStore)
    const { content: question } = dialog
    await onConfirm?.()
    // The answer may have led to another question, which stays.
    if (dialog.content === question) dialog.close()
  })
  const cancel = () => {
    DialogStandaloneStore.close()
    onCancel?.()
  }

  return (
    <div className="flex flex-col gap-6">
      <div className="px-2 text-pretty leading-relaxed md:px-0">{content}</div>
      <div className="flex justify-end gap-2">
        {buttonSlot ?? (
          <>
            <Button onClick={cancel}>{t('cancel')}</Button>
            <AsyncButton variant="danger" isLoading={isConfirming} onClick={confirm}>
              {t('confrim')}
            </AsyncButton>
          </>
        )}
      </div>
    </div>
  )
}
