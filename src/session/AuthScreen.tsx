import { useEffect, useReducer } from 'react'
import { useTranslation } from '../texts/useTranslation.ts'
import { authClient } from '../transport/auth.ts'
import { onDemand } from '../ui/controls/onDemand.tsx'
import { AuthFrame } from './screen/AuthFrame.tsx'
import type { AuthForm, AuthMode } from './screen/authForm.ts'
import { CredentialsForm } from './screen/CredentialsForm.tsx'
import { ForgotForm } from './screen/ForgotForm.tsx'
import { finishSignIn } from './screen/finishSignIn.ts'
import { Notice } from './screen/Notice.tsx'
import { readPendingSignup } from './screen/pendingSignup.ts'
import { useFocusInNextForm } from './screen/useFocusInNextForm.ts'

const TwoFactorStep = onDemand(async () => (await import('./screen/TwoFactorStep.tsx')).TwoFactorStep)
const SignupDialog = onDemand(async () => (await import('./screen/SignupDialog.tsx')).SignupDialog)

const headings: Record<AuthMode, { title: string; subtitle: string }> = {
  signin: { title: 'sign-in-to-quenzo', subtitle: 'welcome-back' },
  signup: { title: 'create-account', subtitle: 'start-capturing-ideas' },
  forgot: { title: 'reset-password', subtitle: 'reset-password-hint' },
}

function startForm(initialMode: AuthMode): AuthForm {
  const signup = readPendingSignup()
  return {
    mode: signup ? 'signup' : initialMode,
    identifier: '',
    email: '',
    password: '',
    confirmation: '',
    staySignedIn: true,
    needsCode: false,
    signup,
  }
}

const changeForm = (form: AuthForm, change: Partial<AuthForm>): AuthForm => ({ ...form, ...change })

/** The link of a verification mail signs in and leads back here. */
async function enterFromVerification() {
  if (new URLSearchParams(window.location.search).get('emailVerified') !== '1') return
  const answer = await authClient.getSession().catch(() => undefined)
  if (answer?.data?.user) await finishSignIn()
}

/** The one screen on which a visitor becomes a user. */
export function AuthScreen({ initialMode = 'signin' }: { initialMode?: 'signin' | 'signup' }) {
  const { t } = useTranslation()
  const [form, change] = useReducer(changeForm, initialMode, startForm)

  useEffect(() => {
    void enterFromVerification()
    // Who comes back from a provider's page finds this one as it was left: busy.
    const wake = ({ persisted }: PageTransitionEvent) => persisted && change({ busy: undefined })
    window.addEventListener('pageshow', wake)
    return () => window.removeEventListener('pageshow', wake)
  }, [])

  const Form = form.needsCode ? TwoFactorStep : form.mode === 'forgot' ? ForgotForm : CredentialsForm
  const { title, subtitle } = headings[form.mode]
  const content = useFocusInNextForm(`${form.mode} ${form.needsCode} ${form.signup !== undefined}`)
  return (
    <AuthFrame ref={content}>
      <div className="flex flex-col gap-1.5 text-center">
        <h1 className="font-semibold text-2xl tracking-tight">{t(title)}</h1>
        <p className="text-balance text-muted">{t(subtitle)}</p>
      </div>
      <Form form={form} change={change} />
      <Notice form={form} change={change} />
      {form.signup && <SignupDialog signup={form.signup} form={form} change={change} />}
    </AuthFrame>
  )
}
