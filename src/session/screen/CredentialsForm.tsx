import type { KeyboardEvent } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { ChangeForm, FormProps, Provider } from './authForm.ts'
import { runAction, switchMode } from './authForm.ts'
import { LinkButton } from './LinkButton.tsx'
import { showError } from './showToast.ts'
import { signInThroughProvider } from './signInThroughProvider.ts'
import { submitCredentials } from './submitCredentials.ts'

/** The form for signing in and signing up. */
export function CredentialsForm({ form, change }: FormProps) {
  const { t } = useTranslation()
  const isSignup = form.mode === 'signup'
  const submit = () => submitCredentials(form, change)
  const submitOnEnter = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && !isForInputMethod(event.nativeEvent) && !form.busy) void submit()
  }

  return (
    <>
      <ProviderButtons form={form} change={change} />
      <div className="flex items-center gap-3 text-muted text-xs before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
        {t('or')}
      </div>
      <form className="flex flex-col gap-4" onSubmit={(event) => event.preventDefault()}>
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
          onChange={(event) => change({ password: event.target.value })}
          onKeyDown={submitOnEnter}
        />
        {isSignup ? (
          <PasswordField
            name="confirmation"
            autoComplete="new-password"
            required
            label={t('confirm-password')}
            placeholder={t('confirm-your-password')}
            value={form.confirmation}
            onChange={(event) => change({ confirmation: event.target.value })}
            onKeyDown={submitOnEnter}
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
          onClick={submit}
        >
          {t(isSignup ? 'sign-up' : 'sign-in')}
        </ActionButton>
      </form>
      <p className="text-center">
        {!isSignup && <span className="text-muted">{t('need-to-create-an-account')} </span>}
        <LinkButton onClick={() => switchMode(isSignup ? 'signin' : 'signup', change)}>
          {t(isSignup ? 'already-have-an-account-direct-login' : 'sign-up')}
        </LinkButton>
      </p>
    </>
  )
}

const providers = [
  { name: 'google', icon: 'flat-color-icons:google', text: 'continue-with-google' },
  // These two share a row, which is too narrow for the full text on phones.
  { name: 'apple', icon: 'simple-icons:apple', text: 'continue-with-apple', short: 'Apple' },
  { name: 'github', icon: 'mdi:github', text: 'continue-with-github', short: 'GitHub' },
] as const

function ProviderButtons({ form, change }: FormProps) {
  const { t } = useTranslation()
  return (
    <div className="grid grid-cols-2 gap-2">
      {providers.map(({ name, icon, text, ...rest }) => (
        <ActionButton
          key={name}
          action={name}
          busy={form.busy}
          className={classes('h-10 border border-border bg-background', !('short' in rest) && 'col-span-2')}
          aria-label={t(text)}
          startContent={
            <span className="flex size-4.5">
              <Icon icon={icon} width={18} />
            </span>
          }
          onClick={() => startProviderSignIn(name, change)}
        >
          {'short' in rest ? rest.short : t(text)}
        </ActionButton>
      ))}
    </div>
  )
}

/** The user closed the phone's sign-in sheet, which needs no error message. */
const isCancelled = (error: unknown) =>
  typeof error === 'object' && error !== null && 'code' in error && error.code === 'CANCELLED'

const startProviderSignIn = (provider: Provider, change: ChangeForm) =>
  runAction(provider, change, 'authentication-failed', async () => {
    try {
      showError(translations.t(await signInThroughProvider(provider)))
    } catch (error) {
      if (!isCancelled(error)) throw error
    }
  })
