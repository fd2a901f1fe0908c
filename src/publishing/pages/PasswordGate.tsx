import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { ShareGate } from './ShareGate.tsx'

interface PasswordGateProps {
  /** The password that was sent last. */
  initialPassword: string
  isSending: boolean
  /** Error of the last attempt. */
  problem?: string
  onSubmit: (password: string) => void
}

export function PasswordGate({ initialPassword, isSending, problem, onSubmit }: PasswordGateProps) {
  const { t } = useTranslation()
  const [password, setPassword] = useState(initialPassword)
  const isComplete = password.length === codeLength
  return (
    <ShareGate icon="tabler:lock" title={t('need-password-to-access')}>
      <form
        onSubmit={(event) => {
          event.preventDefault()
          if (isComplete && !isSending) onSubmit(password)
        }}
      >
        <CodeField
          label={t('access-password')}
          code={password}
          readOnly={isSending}
          isWrong={problem !== undefined}
          onChange={(next) => {
            setPassword(next)
            if (next.length === codeLength && next !== password) onSubmit(next)
          }}
        />
        {problem && <p role="alert">{problem}</p>}
        <Button type="submit" variant="primary" size="lg" isLoading={isSending} disabled={!isComplete}>
          {t('verify')}
        </Button>
      </form>
    </ShareGate>
  )
}
