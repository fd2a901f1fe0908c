import { type FormEvent, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { PanelTitle } from '../../ui/controls/panels/Panel.tsx'
import { Problem, useAttempt } from './useAttempt.tsx'

interface ConfirmPasswordFormProps {
  title: string
  hint: string
  /** Label of the button. */
  action: string
  isDangerous?: boolean
  /** Shown for an error without a message. */
  failure: string
  onConfirm: (password: string) => Promise<void>
}

/** Asks for the password before a security setting changes. */
export function ConfirmPasswordForm(props: ConfirmPasswordFormProps) {
  const { title, hint, action, isDangerous = false, failure, onConfirm } = props
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const { isBusy, problem, run } = useAttempt(failure)
  return (
    <form
      className="two-factor-step"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        void run(() => onConfirm(password))
      }}
    >
      <PanelTitle>{title}</PanelTitle>
      <p className="text-muted text-sm">{hint}</p>
      <PasswordField
        autoFocus
        label={t('password')}
        autoComplete="current-password"
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <Problem text={problem} />
      <AsyncButton type="submit" variant={isDangerous ? 'danger' : 'primary'} isLoading={isBusy}>
        {action}
      </AsyncButton>
    </form>
  )
}
