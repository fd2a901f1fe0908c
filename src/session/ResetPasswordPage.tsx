import { type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { authClient } from '../transport/session/auth.ts'
import { Button } from '../ui/controls/buttons/Button.tsx'
import { TextField } from '../ui/controls/fields/TextField.tsx'
import { minPasswordLength } from './screen/validateCredentials.ts'

function validate(token: string, password: string, confirmation: string) {
  if (!token) return 'This reset link is invalid or has expired. Request a new one.'
  if (password.length < minPasswordLength) return `Password must be at least ${minPasswordLength} characters`
  if (confirmation !== password) return 'Passwords do not match'
  return undefined
}

/** Returns the error message, or undefined after success. */
async function resetPassword(token: string, newPassword: string): Promise<string | undefined> {
  try {
    const { error } = await authClient.resetPassword({ newPassword, token })
    return error ? error.message || 'Reset failed' : undefined
  } catch (error) {
    return (error instanceof Error && error.message) || 'Reset failed'
  }
}

function NewPasswordForm({ onSaved }: { onSaved: () => void }) {
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [problem, setProblem] = useState<string>()
  const [isSaving, setSaving] = useState(false)

  async function save() {
    const token = new URLSearchParams(window.location.search).get('token') ?? ''
    const found = validate(token, password, confirmation)
    setProblem(found)
    if (found) return
    setSaving(true)
    const failure = await resetPassword(token, password)
    setSaving(false)
    setProblem(failure)
    if (!failure) onSaved()
  }

  const saveOnEnter = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && !isSaving) void save()
  }

  return (
    // A password manager may call `submit()`. Other methods load the page anew, without the token in its address.
    <form method="dialog" className="flex flex-col gap-4" onSubmit={(event) => event.preventDefault()}>
      <h1 className="mb-1 font-semibold text-xl tracking-tight">Set a new password</h1>
      <TextField
        type="password"
        autoComplete="new-password"
        placeholder="New password"
        aria-label="New password"
        value={password}
        onChange={(event) => setPassword(event.target.value)}
      />
      <TextField
        type="password"
        autoComplete="new-password"
        placeholder="Confirm new password"
        aria-label="Confirm new password"
        value={confirmation}
        onChange={(event) => setConfirmation(event.target.value)}
        onKeyDown={saveOnEnter}
      />
      <Button variant="primary" size="lg" isLoading={isSaving} onClick={save}>
        {isSaving ? 'Saving…' : 'Update password'}
      </Button>
      {problem && (
        <p role="alert" className="text-danger">
          {problem}
        </p>
      )}
      <SignInLink>Back to sign in</SignInLink>
    </form>
  )
}

const SignInLink = ({ children }: { children: ReactNode }) => (
  <a
    className="inline-flex items-center self-center rounded-sm font-medium text-primary-text underline-offset-4 hover:underline max-md:min-h-10"
    href="/signin"
  >
    {children}
  </a>
)

function Saved() {
  const heading = useRef<HTMLHeadingElement>(null)
  // The focused button was unmounted. Focusing the heading also makes screen readers announce the result.
  useEffect(() => heading.current?.focus(), [])
  return (
    <div className="flex flex-col gap-3">
      <h1 ref={heading} tabIndex={-1} className="font-semibold text-xl tracking-tight outline-none">
        Password updated
      </h1>
      <p className="text-muted">Your password has been changed. You can sign in with it now.</p>
      <a className="button mt-3" data-variant="primary" data-size="lg" href="/signin">
        Go to sign in
      </a>
    </div>
  )
}

/** Opened by the link in a reset mail. Works without a session, translations and the user's theme. */
export function ResetPasswordPage() {
  const [isSaved, setSaved] = useState(false)
  return (
    <main
      // The document may have another language, and screen readers would use its pronunciation.
      lang="en"
      className="dark flex min-h-dvh flex-col items-center justify-center gap-8 bg-background px-6 py-10 text-foreground text-sm"
    >
      <img src="/logo-dark-title.png" alt="Quenzo" width="142" height="36" />
      <div className="w-full max-w-95 rounded-xl border border-border bg-surface p-6 shadow-raised md:p-8">
        {isSaved ? <Saved /> : <NewPasswordForm onSaved={() => setSaved(true)} />}
      </div>
    </main>
  )
}

export default ResetPasswordPage
