import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { CodeField, codeLength } from '../../ui/controls/CodeField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { FormProps } from './authForm.ts'
import { LinkButton } from './LinkButton.tsx'
import { verifyCode } from './verifyCode.ts'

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
