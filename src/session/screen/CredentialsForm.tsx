import type { FormEvent, KeyboardEvent } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { FormProps } from './authForm.ts'
import { switchMode } from './authForm.ts'
import { LinkButton } from './LinkButton.tsx'
import { ProviderButtons } from './ProviderButtons.tsx'
import { submitCredentials } from './submitCredentials.ts'
import { validateCredentials } from './validateCredentials.ts'

/** The form for signing in and signing up. */
export function CredentialsForm({ form, change }: FormProps) {
  const { t } = useTranslation()
  const isSignup = form.mode === 'signup'
  const isClosed = form.screen?.isRegistrationOpen === false
  const problem = form.isRefused ? validateCredentials(form) : undefined

  // Password managers submit the form itself, without a click on its button.
  function submit(event: FormEvent) {
    event.preventDefault()
    if (!form.busy) void submitCredentials(form, change)
  }

  const modeSwitch = (
    <p className="text-center">
      {!isSignup && <span className="text-muted">{t('need-to-create-an-account')} </span>}
      {/* The key unmounts the pressed button, and the next form then takes the focus. */}
      <LinkButton key={form.mode} onClick={() => switchMode(isSignup ? 'signin' : 'signup', change)}>
        {t(isSignup ? 'already-have-an-account-direct-login' : 'sign-up')}
      </LinkButton>
    </p>
  )
  if (isSignup && isClosed) {
    return (
      <>
        <p className="text-balance text-center">{t('registration-closed')}</p>
        {modeSwitch}
      </>
    )
  }
  return (
    <>
      <ProviderButtons form={form} change={change} />
      {/* A password manager may call `submit()`, which fires no event: other methods put the password into the address. */}
      <form
        method="dialog"
        noValidate
        className="flex flex-col gap-4"
        onKeyDown={limitEnter}
        onSubmit={submit}
      >
        {isSignup ? (
          <TextField
            key="email"
            type="email"
            name="email"
            autoComplete="email"
            required
            label={t('email')}
            placeholder={t('enter-your-email')}
            value={form.email}
            aria-invalid={problem === 'email-required'}
            onChange={(event) => change({ email: event.target.value })}
          />
        ) : (
          <TextField
            key="identifier"
            name="username"
            autoComplete="username"
            autoCapitalize="none"
            spellCheck={false}
            label={t('username-or-email')}
            placeholder={t('enter-username-or-email')}
            value={form.identifier}
            aria-invalid={problem === 'username-or-email-required'}
            onChange={(event) => change({ identifier: event.target.value })}
          />
        )}
        <PasswordField
          key={form.mode}
          name="password"
          autoComplete={isSignup ? 'new-password' : 'current-password'}
          label={t('password')}
          placeholder={t('enter-your-password')}
          value={form.password}
          aria-invalid={problem === 'password-minimum-length'}
          aria-describedby={isSignup ? 'password-rule' : undefined}
          onChange={(event) => change({ password: event.target.value })}
        />
        {isSignup && (
          <p
            id="password-rule"
            className={classes(
              '-mt-2.5 text-sm',
              problem === 'password-minimum-length' ? 'text-danger' : 'text-muted',
            )}
          >
            {t('at-least-eight-characters')}
          </p>
        )}
        {isSignup ? (
          <PasswordField
            name="confirmation"
            autoComplete="new-password"
            required
            label={t('confirm-password')}
            placeholder={t('confirm-your-password')}
            value={form.confirmation}
            aria-invalid={problem === 'passwords-do-not-match'}
            onChange={(event) => change({ confirmation: event.target.value })}
          />
        ) : (
          <div className="flex flex-wrap items-center justify-between gap-x-4">
            <Checkbox
              name="remember"
              checked={form.staySignedIn}
              onChange={(event) => change({ staySignedIn: event.target.checked })}
            >
              {t('keep-sign-in')}
            </Checkbox>
            <LinkButton onClick={() => switchMode('forgot', change)}>{t('forgot-password')}</LinkButton>
          </div>
        )}
        <ActionButton
          action="credentials"
          busy={form.busy}
          variant="primary"
          size="lg"
          className="mt-1"
          type="submit"
        >
          {t(isSignup ? 'sign-up' : 'sign-in')}
        </ActionButton>
      </form>
      {!isClosed && modeSwitch}
    </>
  )
}

/** Enter submits from the password fields alone, and not if it ends a composition. */
function limitEnter(event: KeyboardEvent) {
  const { key, target, nativeEvent } = event
  if (key !== 'Enter' || !(target instanceof HTMLInputElement)) return
  const isPassword = ['password', 'confirmation'].includes(target.name)
  if (!isPassword || isForInputMethod(nativeEvent)) event.preventDefault()
}
