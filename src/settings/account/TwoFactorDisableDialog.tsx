import { type FormEvent, useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { Problem, useAttempt } from './TwoFactorEnableDialog.tsx'

interface TwoFactorDialogProps {
  /** Awaited after a successful change. */
  onChanged?: () => unknown
}

export const openTwoFactorDisableDialog = ({ onChanged }: TwoFactorDialogProps) =>
  DialogStore.show({ size: 'md', content: <TwoFactorDisableDialog onChanged={onChanged} /> })

export function TwoFactorDisableDialog({ onChanged }: TwoFactorDialogProps) {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const { isBusy, problem, run } = useAttempt('Unable to disable 2FA')
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void run(async () => {
      const { error } = await authClient.twoFactor.disable({ password })
      if (error) throw new Error(error.message)
      await onChanged?.()
      DialogStore.close()
      RootStore.Get(ToastPlugin).success(t('2fa-disabled'))
    })
  }
  return (
    <form className="two-factor-step" onSubmit={submit}>
      <h2>{t('disable-2fa')}</h2>
      <p className="text-muted text-sm">{t('confirm-password-to-disable-2fa')}</p>
      <PasswordField
        autoFocus
        label={t('password')}
        autoComplete="current-password"
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <Problem text={problem} />
      <AsyncButton type="submit" variant="danger" isLoading={isBusy}>
        {t('disable')}
      </AsyncButton>
    </form>
  )
}
