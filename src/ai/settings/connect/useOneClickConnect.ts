import { useMutation } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { deviceStorage, tabStorage } from '../../../platform/deviceStorage.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { useOverviewChange } from '../useOverviewChange.ts'
import {
  clearProviderOAuthState,
  createPkcePair,
  isProviderOAuthComplete,
  openProviderOAuthPopup,
  providerOAuthCallbackUrl,
  writeProviderOAuthState,
} from './providerOAuth.ts'

/** Connects a provider by signing in there, in a popup. */
export function useOneClickConnect(onSaved: () => void) {
  const { t } = useTranslation()
  const { aiKey } = useApiClient()
  const { changeConnections } = useOverviewChange()
  const popup = useRef<Window | null>(null)
  const [isBusy, setBusy] = useState(false)
  const toasts = RootStore.Get(ToastPlugin)

  const completion = useMutation({
    mutationFn: async () => changeConnections(await aiKey.overview.query()),
    onSuccess: () => toasts.success(t('ai-provider-connected')),
  })
  const close = useEffectEvent(onSaved)
  const finish = useEffectEvent(({ data, origin, source }: MessageEvent) => {
    const isOurs = popup.current !== null && source === popup.current && origin === window.location.origin
    if (!isOurs || !isProviderOAuthComplete(data)) return
    popup.current = null
    completion.mutate(undefined, { onSuccess: () => close() })
  })
  useEffect(() => {
    const listener = (event: MessageEvent) => finish(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])

  async function connect() {
    if (popup.current && !popup.current.closed) return popup.current.focus()
    // Open it before any request: browsers block popups that don't open directly on a click.
    const opened = openProviderOAuthPopup(window)
    popup.current = opened
    setBusy(true)
    try {
      const { verifier, challenge } = await createPkcePair()
      writeProviderOAuthState(deviceStorage, verifier)
      const { authorizationUrl } = await aiKey.startOAuth.mutate({
        provider: 'openrouter',
        callbackUrl: providerOAuthCallbackUrl(window.location.origin),
        codeChallenge: challenge,
      })
      if (!opened) return window.location.assign(authorizationUrl)
      opened.location.replace(authorizationUrl)
      opened.focus()
    } catch (error) {
      opened?.close()
      popup.current = null
      clearProviderOAuthState(deviceStorage, tabStorage)
      toasts.error(errorMessage(error) || t('operation-failed'))
    } finally {
      setBusy(false)
    }
  }
  return { connect, isBusy: isBusy || completion.isPending }
}
