import { useEffect, useState } from 'react'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { ProviderSignIn } from './ProviderSignIn.ts'

/** Completes the sign-in described by the URL. Returns the error, if any. */
export function useProviderSignIn(parameters: URLSearchParams): string | undefined {
  const [failure, setFailure] = useState<string>()
  const address = parameters.toString()

  useEffect(() => {
    const attempt = new ProviderSignIn(new URLSearchParams(address))
    let isCurrent = true
    setFailure(undefined)
    attempt
      .finish()
      .catch(() => {
        RootStore.Get(ToastPlugin).error(translations.t('login-failed'))
        return 'handle oauth callback error'
      })
      .then((reason) => isCurrent && setFailure(reason))
    event.on('user:twoFactorSubmit', attempt.checkCode)
    return () => {
      isCurrent = false
      event.off('user:twoFactorSubmit', attempt.checkCode)
      attempt.restoreUser()
    }
  }, [address])

  return failure
}
