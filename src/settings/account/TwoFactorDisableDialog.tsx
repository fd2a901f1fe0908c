import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { accountProblem } from './accountProblem.ts'
import { ConfirmPasswordForm } from './ConfirmPasswordForm.tsx'

interface TwoFactorDialogProps {
  /** Awaited after a successful change. */
  onChanged?: () => unknown
}

export const openTwoFactorDisableDialog = ({ onChanged }: TwoFactorDialogProps) =>
  DialogStore.show({ size: 'md', content: <TwoFactorDisableDialog onChanged={onChanged} /> })

export function TwoFactorDisableDialog({ onChanged }: TwoFactorDialogProps) {
  const closeDialog = useCloseDialog()
  const { t } = useTranslation()
  return (
    <ConfirmPasswordForm
      title={t('disable-2fa')}
      hint={t('confirm-password-to-disable-2fa')}
      action={t('disable')}
      isDangerous
      failure="Unable to disable 2FA"
      onConfirm={async (password) => {
        const { error } = await authClient.twoFactor.disable({ password })
        if (error) throw new Error(accountProblem(error))
        await onChanged?.()
        closeDialog()
        RootStore.Get(ToastPlugin).success(t('2fa-disabled'))
      }}
    />
  )
}
