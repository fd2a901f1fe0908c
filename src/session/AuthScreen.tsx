import { type ReactNode, type Ref, useEffect, useReducer, useRef } from 'react'
import { desktopShell } from '../platform/desktopShell.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { authClient } from '../transport/session/auth.ts'
import { providerRefusal } from '../transport/session/providerRefusal.ts'
import { onDemand } from '../ui/onDemand.tsx'
import { type AuthForm, type AuthMode, type FormProps, mailText } from './screen/authForm.ts'
import { CredentialsForm } from './screen/CredentialsForm.tsx'
import { ForgotForm } from './screen/ForgotForm.tsx'
import { finishSignIn } from './screen/finishSignIn.ts'
import { LinkButton } from './screen/LinkButton.tsx'
import { loadSignInScreen } from './screen/loadSignInScreen.ts'
import { readPendingSignup } from './screen/pendingSignup.ts'
import { resendVerification } from './screen/requestMail.ts'

const TwoFactorStep = onDemand(async () => (await import('./TwoFactorForms.tsx')).TwoFactorStep)
const SignupDialog = onDemand(async () => (await import('./screen/SignupDialog.tsx')).SignupDialog)

const headings: Record<AuthMode, { title: string; subtitle: string }> = {
  signin: { title: 'sign-in-to-quenzo', subtitle: 'welcome-back' },
  signup: { title: 'create-account', subtitle: 'start-capturing-ideas' },
  forgot: { title: 'reset-password', subtitle: 'reset-password-hint' },
}

/** The screen for signing in, signing up and requesting a reset link. */
export function AuthScreen({ initialMode = 'signin' }: { initialMode?: 'signin' | 'signup' }) {
  const { t } = useTranslation()
  const [form, change] = useReducer(updateForm, initialMode, createForm)

  useEffect(() => {
    void finishVerification()
    const load = () => void loadSignInScreen().then((screen) => change({ screen }))
    load()
    window.addEventListener('online', load)
    // On Back from a provider's page, the back/forward cache restores this one in its busy state.
    const onPageShow = ({ persisted }: PageTransitionEvent) => persisted && change({ busy: undefined })
    window.addEventListener('pageshow', onPageShow)
    return () => {
      window.removeEventListener('online', load)
      window.removeEventListener('pageshow', onPageShow)
    }
  }, [])

  const Form = form.needsCode ? TwoFactorStep : form.mode === 'forgot' ? ForgotForm : CredentialsForm
  const { title, subtitle } = headings[form.mode]
  const hint = form.mode === 'forgot' ? mailText(form, subtitle, 'enter-your-email') : t(subtitle)
  const name = form.screen?.title
  const content = useFocusOnFormChange(`${form.mode} ${form.needsCode} ${form.signup !== undefined}`)
  return (
    <AuthFrame ref={content}>
      <div className="flex flex-col gap-1.5 text-center">
        <h1 className="font-semibold text-2xl tracking-tight">
          {name && form.mode === 'signin' ? t('sign-in-to', { name }) : t(title)}
        </h1>
        <p className="text-balance text-muted">{hint}</p>
      </div>
      {form.refusal && (
        <p role="alert" className="text-balance text-center text-danger">
          {t(form.refusal)}
        </p>
      )}
      <Form form={form} change={change} />
      <Notice form={form} change={change} />
      {form.screen?.footer && (
        <p className="whitespace-pre-wrap text-pretty text-center text-muted text-xs [overflow-wrap:anywhere]">
          {form.screen.footer}
        </p>
      )}
      {form.signup && <SignupDialog signup={form.signup} form={form} change={change} />}
    </AuthFrame>
  )
}

function createForm(initialMode: AuthMode): AuthForm {
  const signup = readPendingSignup()
  return {
    mode: signup ? 'signup' : initialMode,
    identifier: '',
    email: '',
    password: '',
    confirmation: '',
    staySignedIn: true,
    signup,
    ...readProviderOutcome(),
  }
}

/**
 * After a sign-in through a provider that is refused or lacks the one-time code, the service leads to a page for signed-in
 * users, and so to this screen.
 */
function readProviderOutcome(): Pick<AuthForm, 'needsCode' | 'refusal'> {
  const parameters = new URLSearchParams(window.location.search)
  const code = parameters.get('error')
  return {
    needsCode: parameters.get('requiresTwoFactor') === 'true',
    refusal: code === null ? undefined : providerRefusal(code),
  }
}

const updateForm = (form: AuthForm, change: Partial<AuthForm>): AuthForm => ({ ...form, ...change })

/** The link in a verification mail starts a session and leads back here. */
async function finishVerification() {
  if (new URLSearchParams(window.location.search).get('emailVerified') !== '1') return
  const answer = await authClient.getSession().catch(() => undefined)
  if (answer?.data?.user) await finishSignIn()
}

/**
 * Moves the focus to the first field of the next form if the focused element was unmounted with the last one. Returns the
 * ref for the element around the forms.
 */
function useFocusOnFormChange(formKey: string) {
  const content = useRef<HTMLElement>(null)
  const last = useRef(formKey)
  useEffect(() => {
    if (last.current === formKey) return
    last.current = formKey
    if (document.activeElement === document.body) content.current?.querySelector('input')?.focus()
  }, [formKey])
  return content
}

/** The result of the last action. */
export function Notice({ form, change }: FormProps) {
  const { t } = useTranslation()
  return (
    // Always mounted, or screen readers would miss its first text. While empty, the margin cancels the gap.
    <div role="status" className="text-balance text-center text-success empty:-mt-6">
      {form.notice && <p>{form.notice}</p>}
      {form.notice === mailText(form, 'verify-email-first') && (
        <LinkButton disabled={form.busy !== undefined} onClick={() => resendVerification(form, change)}>
          {t('resend-verification')}
        </LinkButton>
      )}
    </div>
  )
}

interface AuthFrameProps {
  /** Of the element around the children. */
  ref: Ref<HTMLElement>
  children: ReactNode
}

/** The page around the forms. Always light, whatever the theme. */
function AuthFrame({ ref, children }: AuthFrameProps) {
  const { t } = useTranslation()
  return (
    <div className="auth-screen light flex min-h-dvh flex-col bg-background pt-[calc(env(safe-area-inset-top)+var(--desktop-titlebar-height,0px))] pr-[env(safe-area-inset-right)] pb-[env(safe-area-inset-bottom)] pl-[env(safe-area-inset-left)] text-foreground text-sm">
      <header
        className="auth-window-header px-6 pt-6 md:px-8"
        data-desktop-platform={desktopShell()?.platform}
      >
        <a
          className="inline-flex items-center rounded-sm max-md:min-h-10"
          href="/"
          aria-label={t('quenzo-home')}
        >
          <img src="/logo-light-title.png" alt="Quenzo" width="118" height="30" />
        </a>
      </header>
      <main
        ref={ref}
        className="mx-auto flex w-full max-w-107 flex-1 flex-col gap-6 px-6 pt-[8vh] pb-10 md:pt-[11vh]"
      >
        {children}
      </main>
      {site && <LegalLinks site={site} />}
    </div>
  )
}

/** The product's web site, which has the legal pages. */
const site: string | undefined = import.meta.env.VITE_SITE_ORIGIN

const legalPages = [
  { text: 'terms', path: '/terms-and-conditions' },
  { text: 'privacy', path: '/privacy-policy' },
]

function LegalLinks({ site }: { site: string }) {
  const { t } = useTranslation()
  return (
    <nav aria-label={t('legal-information')} className="flex justify-center gap-6 pb-6 text-muted text-xs">
      {legalPages.map(({ text, path }) => (
        <a
          key={path}
          className="inline-flex items-center rounded-sm underline-offset-4 hover:text-foreground hover:underline max-md:min-h-10"
          href={new URL(path, site).href}
          target="_blank"
          rel="noreferrer"
        >
          {t(text)}
        </a>
      ))}
    </nav>
  )
}
