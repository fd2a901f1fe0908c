import { useId } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { FormProps } from './authForm.ts'
import { mailText, switchMode } from './authForm.ts'
import { LinkButton } from './LinkButton.tsx'
import { requestResetLink } from './requestMail.ts'

export function ForgotForm({ form, change }: FormProps) {
  const { t } = useTranslation()
  const hintId = useId()
  const request = () => requestResetLink(form, change)

  return (
    // Other methods put the address into that of the page if a program calls `submit()`.
    <form method="dialog" className="flex flex-col gap-4" onSubmit={(event) => event.preventDefault()}>
      <p id={hintId} className="sr-only">
        {mailText(form, 'reset-password-hint', 'enter-your-email')}
      </p>
      <TextField
        type="email"
        name="email"
        autoComplete="email"
        required
        aria-describedby={hintId}
        label={t('email')}
        placeholder={t('enter-your-email')}
        value={form.email}
        onChange={(event) => change({ email: event.target.value })}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && !isForInputMethod(event.nativeEvent) && !form.busy) void request()
        }}
      />
      <ActionButton action="forgot" busy={form.busy} variant="primary" size="lg" onClick={request}>
        {t('send-reset-link')}
      </ActionButton>
      <LinkButton onClick={() => switchMode('signin', change)}>{t('back-to-sign-in')}</LinkButton>
    </form>
  )
}
