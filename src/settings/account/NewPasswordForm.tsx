import { type FormEvent, type ReactNode, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { Problem, useAttempt } from './useAttempt.tsx'

interface NewPasswordFormProps {
  /** Fields above the new password. */
  children?: ReactNode
  /** Below it. */
  choices?: ReactNode
  /** If it rejects, the form shows the error. */
  onSave: (password: string) => Promise<void>
}

/** Asks for a new password, twice. */
export function NewPasswordForm({ children, choices, onSave }: NewPasswordFormProps) {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const { isBusy, problem, run } = useAttempt(t('operation-failed'))

  const save = () =>
    run(async () => {
      if (password !== confirmation) throw new Error(t('passwords-do-not-match'))
      await onSave(password)
    })
  return (
    // A password manager may call `submit()`, which fires no event. Other methods load the page anew, and nothing is saved.
    <form
      method="dialog"
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isBusy) void save()
      }}
    >
      {children}
      <PasswordField
        label={t('new-password')}
        placeholder={t('enter-your-password')}
        autoComplete="new-password"
        required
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
      {choices}
      <Problem text={problem} />
      <AsyncButton type="submit" variant="primary" isLoading={isBusy} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}
