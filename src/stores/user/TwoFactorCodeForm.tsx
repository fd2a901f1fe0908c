import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/AsyncButton.tsx'
import { CodeField, codeLength } from '../../ui/controls/CodeField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface TwoFactorCodeFormProps {
  confirm: (code: string) => Promise<unknown>
}

/** Sends the code with its last digit; the button sends it once more. */
export function TwoFactorCodeForm({ confirm }: TwoFactorCodeFormProps) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')
  const [isLoading, setLoading] = useState(false)

  async function send(complete: string) {
    setLoading(true)
    await confirm(complete).finally(() => setLoading(false))
  }

  function enter(typed: string) {
    setCode(typed)
    if (typed.length === codeLength && typed !== code) void send(typed)
  }

  return (
    <div className="mx-auto flex max-w-sm flex-col gap-6 py-4">
      <div className="flex flex-col items-center gap-2 text-balance text-center">
        <Icon icon="hugeicons:authorized" width={30} className="mb-1 text-primary-text" />
        <h2 className="font-semibold text-lg">{t('enter-code-shown-on-authenticator-app')}</h2>
        <p className="text-muted text-sm">
          {t('open-your-third-party-authentication-app-and-enter-the-codeshown-on-screen')}
        </p>
      </div>
      <CodeField
        label={t('enter-code-shown-on-authenticator-app')}
        code={code}
        readOnly={isLoading}
        onChange={enter}
      />
      <AsyncButton
        variant="primary"
        size="lg"
        isLoading={isLoading}
        disabled={code.length !== codeLength}
        onClick={() => send(code)}
      >
        {t('sign-in')}
      </AsyncButton>
    </div>
  )
}
