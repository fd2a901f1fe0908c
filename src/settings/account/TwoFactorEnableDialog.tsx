import { QRCodeSVG } from 'qrcode.react'
import { type FormEvent, useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { unmarkSignIn } from '../../transport/session/signInMark.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { errorMessageOr } from './errorMessageOr.ts'

interface TwoFactorDialogProps {
  /** Awaited after a successful change. */
  onChanged?: () => unknown
}

/** Its buttons alone close it: the backup codes are shown only once. */
export const openTwoFactorEnableDialog = ({ onChanged }: TwoFactorDialogProps) =>
  DialogStore.show({
    size: 'lg',
    preventClose: true,
    isDismissable: false,
    content: <TwoFactorEnableDialog onChanged={onChanged} />,
  })

interface Setup {
  totpURI: string
  backupCodes: string[]
}

export function TwoFactorEnableDialog({ onChanged }: TwoFactorDialogProps) {
  const { t } = useTranslation()
  const [setup, setSetup] = useState<Setup>()
  const [isDone, setDone] = useState(false)
  return (
    <div className="two-factor">
      <Icon icon="hugeicons:authorized" width={32} className="text-primary-text" />
      {setup ? (
        <VerifyStep
          {...setup}
          onVerified={async () => {
            setDone(true)
            await onChanged?.()
            RootStore.Get(ToastPlugin).success(t('2fa-setup-successful'))
          }}
        />
      ) : (
        <PasswordStep onAnswer={setSetup} />
      )}
      <Button variant={isDone ? 'primary' : 'ghost'} onClick={() => DialogStore.close()}>
        {t(isDone ? 'done' : 'cancel')}
      </Button>
    </div>
  )
}

function PasswordStep({ onAnswer }: { onAnswer: (setup: Setup) => void }) {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const { isBusy, problem, run } = useAttempt('Unable to enable 2FA')
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void run(async () => {
      const { data, error } = await authClient.twoFactor.enable({ password, issuer: 'Quenzo' })
      if (error) throw new Error(error.message)
      if ('totpURI' in data) onAnswer(data)
    })
  }
  return (
    <form className="two-factor-step" onSubmit={submit}>
      <h2>{t('two-factor-authentication')}</h2>
      <p className="text-muted text-sm">{t('confirm-password-to-enable-2fa')}</p>
      <PasswordField
        autoFocus
        label={t('password')}
        autoComplete="current-password"
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <Problem text={problem} />
      <AsyncButton type="submit" variant="primary" isLoading={isBusy}>
        {t('continue')}
      </AsyncButton>
    </form>
  )
}

function VerifyStep({ totpURI, backupCodes, onVerified }: Setup & { onVerified: () => Promise<void> }) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')
  const { isBusy, problem, run } = useAttempt('Invalid verification code')
  const enter = (typed: string) => {
    setCode(typed)
    if (typed.length !== codeLength || typed === code) return
    void run(async () => {
      const { error } = await authClient.twoFactor.verifyTotp({ code: typed })
      // The same call ends a sign-in elsewhere, and marks the device for it.
      unmarkSignIn()
      if (error) throw new Error(error.message)
      await onVerified()
    })
  }
  return (
    <div className="two-factor-step">
      <h2>{t('scan-this-qr-code-with-your-authenticator-app')}</h2>
      <div className="two-factor-code">
        <QRCodeSVG value={totpURI} size={200} />
      </div>
      <p className="two-factor-address">{totpURI}</p>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={isBusy}
        onChange={enter}
      />
      <Problem text={problem} />
      <section className="two-factor-backup" aria-labelledby="backup-codes">
        <h3 id="backup-codes">{t('backup-codes')}</h3>
        <p className="text-muted text-xs">{t('save-backup-codes')}</p>
        <ul>
          {backupCodes.map((backup) => (
            <li key={backup}>{backup}</li>
          ))}
        </ul>
      </section>
    </div>
  )
}

export function Problem({ text }: { text: string | undefined }) {
  return (
    text && (
      <p role="alert" className="text-danger text-sm">
        {text}
      </p>
    )
  )
}

/** Runs a request of a dialog, whose failure shows in it. */
export function useAttempt(fallback: string) {
  const [isBusy, setBusy] = useState(false)
  const [problem, setProblem] = useState<string>()
  async function run(attempt: () => Promise<void>) {
    setBusy(true)
    setProblem(undefined)
    try {
      await attempt()
    } catch (error) {
      setProblem(errorMessageOr(error, fallback))
    } finally {
      setBusy(false)
    }
  }
  return { isBusy, problem, run }
}
