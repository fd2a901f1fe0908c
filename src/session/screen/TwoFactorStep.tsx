import { useState } from 'react'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/auth.ts'
import { CodeField, codeLength } from '../../ui/controls/CodeField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { ChangeForm, FormProps } from './authForm.ts'
import { finishSignIn } from './finishSignIn.ts'
import { LinkButton } from './LinkButton.tsx'
import { showError } from './messages.ts'
import { requestOptions } from './requestOptions.ts'
import { whileBusy } from './whileBusy.ts'

/** Asks for the code of the user's authenticator, and sends it with the last digit. */
export function TwoFactorStep({ form, change }: FormProps) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')

  function enter(typed: string) {
    setCode(typed)
    if (typed.length === codeLength && typed !== code) void verifyCode(typed, change)
  }

  return (
    <div className="flex flex-col gap-5">
      <div className="flex flex-col items-center gap-3 text-balance text-center">
        <Icon icon="hugeicons:authorized" width={32} className="text-primary-text" />
        <p>{t('enter-code-shown-on-authenticator-app')}</p>
      </div>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={form.busy !== undefined}
        onChange={enter}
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
      <LinkButton onClick={() => change({ needsCode: false })}>{t('back-to-sign-in')}</LinkButton>
    </div>
  )
}

/** Ends a sign-in that waits for the code of the user's authenticator. */
const verifyCode = (code: string, change: ChangeForm) =>
  whileBusy('credentials', change, 'invalid-2fa-code', async () => {
    const { error } = await authClient.twoFactor.verifyTotp({ code }, requestOptions())
    if (error) showError(translations.t('invalid-2fa-code'))
    else await finishSignIn()
  })
