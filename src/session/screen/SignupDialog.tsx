import { useEffect } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { markSignOutPending } from '../../transport/session/signOutMark.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Modal } from '../../ui/controls/panels/Modal.tsx'
import { PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { FormProps } from './authForm.ts'
import { switchMode } from './authForm.ts'
import { finishSignIn } from './finishSignIn.ts'
import { LinkButton } from './LinkButton.tsx'
import type { SignupResult } from './pendingSignup.ts'
import { getSignupPassword } from './pendingSignup.ts'
import { resendVerification } from './requestMail.ts'
import { waitForVerification } from './waitForVerification.ts'

const contents = {
  verify: {
    icon: 'solar:letter-opened-linear',
    title: 'check-your-email',
    text: 'check-email-verify',
  },
  reloaded: {
    icon: 'solar:letter-opened-linear',
    title: 'check-your-email',
    text: 'verify-email-first',
  },
  ask: {
    icon: 'solar:letter-opened-linear',
    title: 'registration-success-title',
    text: 'ask-for-verification-link',
  },
  ready: {
    icon: 'solar:check-circle-linear',
    title: 'registration-success-title',
    text: 'registration-success-description',
  },
}

/** The result of a sign-up. Stays open until the user continues or their address is verified. */
export function SignupDialog({ signup, form, change }: FormProps & { signup: SignupResult }) {
  const { t } = useTranslation()
  const { email, requiresVerification } = signup
  // A reload forgets it, and the page then can't tell when the address is verified on another device.
  const password = getSignupPassword()
  const mailed = password ? 'verify' : 'reloaded'
  const verification = form.screen?.sendsMails === false ? 'ask' : mailed
  const { icon, title, text } = contents[requiresVerification ? verification : 'ready']

  useEffect(() => {
    if (!requiresVerification || !password) return
    return waitForVerification(email, password, () => void finishSignIn())
  }, [email, password, requiresVerification])

  function goBack() {
    if (!requiresVerification) {
      // The new account is signed in. On a shared computer, a reload would open it for the next person.
      markSignOutPending()
      authClient.signOut().catch(() => {})
    }
    switchMode('signin', change)
    change({ signup: undefined, password: '', confirmation: '' })
  }

  return (
    <Modal
      isOpen
      isDismissable={false}
      hideCloseButton
      size="sm"
      placement="center"
      className="light"
      // The next form focuses its first field.
      finalFocus={false}
    >
      <div className="flex flex-col items-center gap-3 text-balance p-6 text-center text-sm md:p-8">
        <span className="mb-2 grid size-14 place-items-center rounded-full bg-primary text-primary-foreground">
          <Icon icon={icon} width={26} />
        </span>
        <PanelHeader className="p-0 text-xl tracking-tight">{t(title)}</PanelHeader>
        <p className="text-muted">{t(text)}</p>
        <p className="font-medium [overflow-wrap:anywhere]">{email}</p>
        {requiresVerification && password && <p className="text-muted">{t('verify-before-sign-in')}</p>}
        {requiresVerification ? (
          <ActionButton
            action="resend"
            busy={form.busy}
            className="mt-3 w-full"
            variant="primary"
            size="lg"
            onClick={() => resendVerification(form, change)}
          >
            {t('resend-verification')}
          </ActionButton>
        ) : (
          <Button className="mt-3 w-full" variant="primary" size="lg" onClick={finishSignIn}>
            {t('continue-to-quenzo')}
          </Button>
        )}
        <LinkButton onClick={goBack}>{t('back-to-sign-in')}</LinkButton>
      </div>
    </Modal>
  )
}
