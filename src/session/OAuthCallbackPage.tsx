import { useNavigate, useSearchParams } from 'react-router'
import { useTranslation } from '../texts/useTranslation.ts'
import { Button } from '../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'
import { useProviderSignIn } from './useProviderSignIn.ts'

/** Redirect target after a sign-in through a provider. The URL contains the result. */
export function OAuthCallbackPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [parameters] = useSearchParams()
  const failure = useProviderSignIn(parameters)

  if (failure === undefined) return <LoadingIcon size={28} className="h-dvh w-full" />
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-4 p-6 text-center">
      <span aria-hidden="true" className="text-5xl">
        😢
      </span>
      <h1 className="font-semibold text-xl">{t('login-failed')}</h1>
      <p role="alert" className="max-w-sm text-danger text-sm [overflow-wrap:anywhere]">
        {failure}
      </p>
      <Button variant="primary" onClick={() => void navigate('/signin')}>
        {t('sign-in')}
      </Button>
    </main>
  )
}
