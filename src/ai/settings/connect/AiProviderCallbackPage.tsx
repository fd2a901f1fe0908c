import './connect.css'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { deviceStorage, tabStorage } from '../../../platform/deviceStorage.ts'
import { keepTrying } from '../../../platform/keepTrying.ts'
import { AiStore } from '../../../stores/ai/AiStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { apiClient } from '../../../transport/apiClient.ts'
import { isLost } from '../../../transport/lostAnswers.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { clearProviderOAuthState, providerOAuthComplete, readProviderOAuthCallback } from './providerOAuth.ts'

const providerSettings = '/settings?tab=ai&aiTab=providers'

/** How long the success message is shown, in milliseconds. */
const [popupRest, pageRest] = [500, 700]

const openerOf = ({ opener }: Window): Window | undefined => (opener && !opener.closed ? opener : undefined)

/** Without the answer, people would sign in again and have two connections. Rejects if the service refuses. */
async function completeAtLast(request: Parameters<typeof apiClient.aiKey.completeOAuth.mutate>[0]) {
  const refusal = await keepTrying(() =>
    apiClient.aiKey.completeOAuth.mutate(request).catch((error) => {
      if (isLost(error)) throw error
      return { error }
    }),
  )
  if (refusal) throw refusal.error
}

/** The redirect target after signing in at a provider. Completes the connection. */
export function AiProviderCallbackPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [status, setStatus] = useState<'loading' | 'success' | 'error'>('loading')
  const [failure, setFailure] = useState('')
  const hasBegun = useRef(false)
  const isLeft = useRef(false)
  const toSettings = () => navigate(providerSettings, { replace: true })

  async function complete() {
    const request = readProviderOAuthCallback(new URLSearchParams(window.location.search), deviceStorage)
    try {
      if (!request) throw new Error(t('ai-oauth-session-invalid'))
      await completeAtLast(request)
    } catch (error) {
      setFailure(errorMessage(error) || t('operation-failed'))
      setStatus('error')
      return
    } finally {
      clearProviderOAuthState(deviceStorage, tabStorage)
    }
    if (isLeft.current) return
    setStatus('success')
    const opener = openerOf(window)
    if (opener) {
      opener.postMessage(providerOAuthComplete, window.location.origin)
      setTimeout(() => window.close(), popupRest)
      return
    }
    await RootStore.Get(AiStore).reloadChatModels()
    setTimeout(() => isLeft.current || void toSettings(), pageRest)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a code can be used once
  useEffect(() => {
    isLeft.current = false
    if (!hasBegun.current) void complete()
    hasBegun.current = true
    return () => {
      isLeft.current = true
    }
  }, [])

  const isPopup = openerOf(window) !== undefined
  const heading = { loading: 'ai-oauth-connecting', success: 'ai-oauth-connected', error: 'ai-oauth-failed' }
  return (
    <main className="ai-callback">
      <section data-status={status}>
        {status === 'loading' && <LoadingIcon size={32} />}
        {status === 'success' && <Icon icon="tabler:circle-check" width={40} />}
        {status === 'error' && <Icon icon="tabler:alert-triangle" width={40} />}
        <h1>{t(heading[status])}</h1>
        <p role={status === 'error' ? 'alert' : undefined}>{failure || t('ai-oauth-safe-description')}</p>
        {status === 'error' && (
          <Button variant="primary" onClick={() => (isPopup ? window.close() : void toSettings())}>
            {t(isPopup ? 'close' : 'back-to-settings')}
          </Button>
        )}
      </section>
    </main>
  )
}
