import { useState } from 'react'
import { translations } from '../texts/translations.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { authClient } from '../transport/session/auth.ts'
import { AsyncButton } from '../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../ui/controls/fields/CodeField.tsx'
import { TextField } from '../ui/controls/fields/TextField.tsx'
import { PanelTitle } from '../ui/controls/panels/Panel.tsx'
import { Icon } from '../ui/icons/Icon.tsx'
import { ActionButton } from './screen/ActionButton.tsx'
import { type ChangeForm, type FormProps, refusalText, runAction } from './screen/authForm.ts'
import { finishSignIn } from './screen/finishSignIn.ts'
import { LinkButton } from './screen/LinkButton.tsx'
import { requestOptions } from './screen/requestOptions.ts'
import { showError } from './screen/showToast.ts'

/** Content of the two-factor dialog, which `ShowTwoFactorModal` opens. */
export function TwoFactorCodeForm({ confirm }: { confirm: (code: string) => Promise<unknown> }) {
  const { t } = useTranslation()
  const [isLoading, setLoading] = useState(false)
  const [code, setCode] = useCode(submit)

  async function submit(complete: string) {
    setLoading(true)
    await confirm(complete).finally(() => setLoading(false))
  }

  return (
    <div className="mx-auto flex max-w-sm flex-col gap-6 py-4">
      <div className="flex flex-col items-center gap-2 text-balance text-center">
        <Icon icon="hugeicons:authorized" width={30} className="mb-1 text-primary-text" />
        <PanelTitle className="font-semibold text-lg">
          {t('enter-code-shown-on-authenticator-app')}
        </PanelTitle>
        <p className="text-muted text-sm">
          {t('open-your-third-party-authentication-app-and-enter-the-codeshown-on-screen')}
        </p>
      </div>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={isLoading}
        onChange={setCode}
      />
      <AsyncButton
        variant="primary"
        size="lg"
        isLoading={isLoading}
        disabled={code.length !== codeLength}
        onClick={() => submit(code)}
      >
        {t('sign-in')}
      </AsyncButton>
    </div>
  )
}

/** The two-factor step of the sign-in screen. */
export function TwoFactorStep(props: FormProps) {
  const { t } = useTranslation()
  const [hasPhone, setHasPhone] = useState(true)
  return (
    <div className="flex flex-col gap-5">
      {hasPhone ? <AuthenticatorCode {...props} /> : <BackupCode {...props} />}
      <LinkButton onClick={() => setHasPhone(!hasPhone)}>
        {t(hasPhone ? 'use-backup-code' : 'use-authenticator-code')}
      </LinkButton>
      <LinkButton onClick={() => props.change({ needsCode: false })}>{t('back-to-sign-in')}</LinkButton>
    </div>
  )
}

function AuthenticatorCode({ form, change }: FormProps) {
  const { t } = useTranslation()
  const [code, setCode] = useCode((complete) => verifyCode(complete, change))
  return (
    <>
      <div className="flex flex-col items-center gap-3 text-balance text-center">
        <Icon icon="hugeicons:authorized" width={32} className="text-primary-text" />
        <p>{t('enter-code-shown-on-authenticator-app')}</p>
      </div>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={form.busy !== undefined}
        onChange={setCode}
      />
      <ActionButton
        action="credentials"
        busy={form.busy}
        variant="primary"
        size="lg"
        disabled={code.length !== codeLength}
        onClick={() => verifyCode(code, change)}
      >
        {t('verify')}
      </ActionButton>
    </>
  )
}

/** Fallback for users without their phone. */
function BackupCode({ form, change }: FormProps) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')
  // Copied from paper, the hyphen may be a space or missing.
  const written = code.replaceAll(/[\s-]/g, '').replace(/^.{5}/, '$&-')
  const verify = () =>
    runAction('credentials', change, 'authentication-failed', async () => {
      const { error } = await authClient.twoFactor.verifyBackupCode({ code: written }, requestOptions())
      if (error) showRefusal(error, 'invalid-backup-code', change)
      else await finishSignIn()
    })
  return (
    <form
      className="flex flex-col gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        void verify()
      }}
    >
      <TextField
        autoFocus
        label={t('backup-code')}
        autoCapitalize="none"
        autoComplete="off"
        spellCheck={false}
        value={code}
        onChange={({ target }) => setCode(target.value)}
      />
      <ActionButton
        action="credentials"
        type="submit"
        busy={form.busy}
        variant="primary"
        size="lg"
        disabled={!written}
      >
        {t('verify')}
      </ActionButton>
    </form>
  )
}

const verifyCode = (code: string, change: ChangeForm) =>
  runAction('credentials', change, 'authentication-failed', async () => {
    const { error } = await authClient.twoFactor.verifyTotp({ code }, requestOptions())
    if (error) showRefusal(error, 'invalid-2fa-code', change)
    else await finishSignIn()
  })

/** After ten minutes, a lost answer or five wrong codes, no code is right any more: the sign-in begins anew. */
const endOfSignIn = ['INVALID_TWO_FACTOR_COOKIE', 'TOO_MANY_ATTEMPTS_REQUEST_NEW_CODE']

function showRefusal(error: { status?: number; code?: string }, wrong: string, change: ChangeForm) {
  const isOver = endOfSignIn.includes(error.code ?? '')
  if (isOver) change({ needsCode: false })
  showError(isOver ? translations.t('authentication-failed') : refusalText(error, wrong))
}

/** State of a code field that submits on the last digit. */
function useCode(submit: (complete: string) => void) {
  const [code, setCode] = useState('')
  function enter(typed: string) {
    setCode(typed)
    if (typed.length === codeLength && typed !== code) submit(typed)
  }
  return [code, enter] as const
}
