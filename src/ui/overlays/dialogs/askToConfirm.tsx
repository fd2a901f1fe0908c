import type { ReactNode } from 'react'
import { translations } from '../../../texts/translations.ts'
import { Button, type ButtonProps } from '../../controls/buttons/Button.tsx'
import { DialogStandaloneStore } from './DialogStandaloneStore.tsx'
import { showTipsDialog } from './tipsDialog.tsx'

interface Question {
  title: string
  content: ReactNode
  /** The label of the button that agrees. */
  action: string
  /** The label of the other button, if it does not lead back. Then Escape must not choose it, so only the buttons close. */
  refusal?: string
  variant?: ButtonProps['variant']
}

/** Asks above any open dialog. Resolves when the dialog closes: to false also if it was dismissed. */
export function askToConfirm({
  action,
  refusal,
  variant = 'danger',
  ...question
}: Question): Promise<boolean> {
  return new Promise((resolve) => {
    let isConfirmed = false
    const confirm = () => {
      isConfirmed = true
      DialogStandaloneStore.close()
    }
    void showTipsDialog({
      ...question,
      preventClose: refusal !== undefined,
      onClose: () => resolve(isConfirmed),
      buttonSlot: (
        <>
          <Button onClick={() => DialogStandaloneStore.close()}>{refusal ?? translations.t('cancel')}</Button>
          <Button variant={variant} onClick={confirm}>
            {action}
          </Button>
        </>
      ),
    })
  })
}
