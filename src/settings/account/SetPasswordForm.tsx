import { type FormEvent, useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { Problem, useAttempt } from './useAttempt.tsx'

/** The first password of somebody who signs in through a provider. */
export function SetPasswordForm({ onSaved }: { onSaved: () => unknown }) {
  const { t } = useTranslation()
  const api = useApiClient()
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const { isBusy, problem, run } = useAttempt(t('operation-failed'))

  const save = () =>
    run(async () => {
      if (password !== confirmation) throw new Error(t('passwords-do-not-match'))
      await api.account.setPassword.mutate({ newPassword: password })
      DialogStore.close()
      onSaved()
    })
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isBusy) void save()
      }}
    >
      <PasswordField
        label={t('new-password')}
        placeholder={t('enter-your-password')}
        autoComplete="new-password"
        required
        minLength={8}
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <PasswordField
        label={t('confirm-password')}
        placeholder={t('enter-your-password')}
        autoComplete="new-password"
        required
        value={confirmation}
        onChange={({ target }) => setConfirmation(target.value)}
      />
      <Problem text={problem} />
      <AsyncButton type="submit" variant="primary" isLoading={isBusy} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}
