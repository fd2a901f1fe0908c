import { QRCodeSVG } from 'qrcode.react'
import { useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { unmarkSignIn } from '../../transport/session/signInMark.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { PanelTitle } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showSecret } from '../showSecret.ts'
import { accountProblem } from './accountProblem.ts'
import { ConfirmPasswordForm } from './ConfirmPasswordForm.tsx'
import { Problem, useAttempt } from './useAttempt.tsx'

interface TwoFactorDialogProps {
  /** Called once the dialog is closed. */
  onChanged?: () => unknown
}

/** Can't be dismissed by accident: the backup codes are shown only once. */
export const openTwoFactorEnableDialog = ({ onChanged }: TwoFactorDialogProps) =>
  showSecret({ size: 'lg', content: <TwoFactorEnableDialog onChanged={onChanged} /> })

interface Setup {
  totpURI: string
  backupCodes: string[]
}

export function TwoFactorEnableDialog({ onChanged }: TwoFactorDialogProps) {
  const { t } = useTranslation()
  const [setup, setSetup] = useState<Setup>()
  const [isDone, setDone] = useState(false)
  function close() {
    DialogStore.close()
    // It may be on although the answer was lost. People who take it for off would remove it from their phone, and be locked out.
    void onChanged?.()
  }
  return (
    <div className="two-factor">
      <Icon icon="hugeicons:authorized" width={32} className="text-primary-text" />
      {setup ? (
        <VerifyStep
          {...setup}
          onVerified={() => {
            setDone(true)
            RootStore.Get(ToastPlugin).success(t('2fa-setup-successful'))
          }}
        />
      ) : (
        <PasswordStep onAnswer={setSetup} />
      )}
      <Button variant={isDone ? 'primary' : 'ghost'} onClick={close}>
        {t(isDone ? 'done' : 'cancel')}
      </Button>
    </div>
  )
}

function PasswordStep({ onAnswer }: { onAnswer: (setup: Setup) => void }) {
  const { t } = useTranslation()
  return (
    <ConfirmPasswordForm
      title={t('two-factor-authentication')}
      hint={t('confirm-password-to-enable-2fa')}
      action={t('continue')}
      failure="Unable to enable 2FA"
      onConfirm={async (password) => {
        const { data, error } = await authClient.twoFactor.enable({ password, issuer: 'Quenzo' })
        if (error) throw new Error(accountProblem(error))
        if ('totpURI' in data) onAnswer(data)
      }}
    />
  )
}

function VerifyStep({ totpURI, backupCodes, onVerified }: Setup & { onVerified: () => void }) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')
  const { isBusy, problem, run } = useAttempt(t('invalid-2fa-code'))
  const enter = (typed: string) => {
    setCode(typed)
    if (typed.length !== codeLength || typed === code) return
    void run(async () => {
      const { error } = await authClient.twoFactor.verifyTotp({ code: typed })
      // `verifyTotp` is also the last step of a sign-in, and sets this mark.
      unmarkSignIn()
      if (error) throw new Error(error.message)
      onVerified()
    })
  }
  return (
    <div className="two-factor-step">
      <PanelTitle>{t('scan-this-qr-code-with-your-authenticator-app')}</PanelTitle>
      <div className="two-factor-code">
        <QRCodeSVG value={totpURI} size={200} />
      </div>
      {/* Opens the authenticator app on phones, which can't scan their own screen. */}
      <a className="two-factor-address" href={totpURI}>
        {totpURI}
      </a>
      {/* Before the code: if its answer is lost, the session is over, and nobody can read them any more. */}
      <section className="two-factor-backup" aria-labelledby="backup-codes">
        <h3 id="backup-codes">{t('backup-codes')}</h3>
        <p className="text-muted text-xs">{t('save-backup-codes')}</p>
        <ul>
          {backupCodes.map((backup) => (
            <li key={backup}>{backup}</li>
          ))}
        </ul>
      </section>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={isBusy}
        onChange={enter}
      />
      <Problem text={problem} />
    </div>
  )
}
