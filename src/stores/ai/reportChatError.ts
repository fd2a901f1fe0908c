import { translations } from '../../texts/translations.ts'
import { isForbiddenError } from '../../transport/aiRequests.ts'
import { ChatRequestError } from '../../transport/chat/ChatRequestError.ts'
import { navigate } from '../../transport/navigate.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { handleUnauthorized } from '../user/handleUnauthorized.ts'
import { isAiOn } from '../user/userSettings.ts'

/** Tells why a question got no answer, with the way to the settings where they can help. */
export function reportChatError(error: unknown) {
  if (handleUnauthorized(error)) return
  const { name, message } = error instanceof Error ? error : { name: '', message: '' }
  const refusal = error instanceof ChatRequestError ? error : undefined
  console.warn('[AI chat] request failed', { name, status: refusal?.status, code: refusal?.code, message })
  const toasts = RootStore.Get(ToastPlugin)
  const key = settingsProblem(error)
  if (key) {
    const label = translations.t('go-to-settings')
    toasts.errorAction(translations.t(key), label, () => navigate('/settings?tab=ai'))
  } else if (refusal?.code === 'ai_model_not_found') {
    toasts.error(translations.t('ai-model-not-found'))
  } else if (refusal?.code === 'ai_tool_not_found') {
    toasts.error(translations.t('ai-tool-not-found'))
  } else if (refusal?.code === 'too_many_answers') {
    toasts.error(translations.t('too-many-answers'))
  } else {
    toasts.error(message || 'AI error')
  }
}

/** The text for a problem that is solved in the settings. */
function settingsProblem(error: unknown): string | undefined {
  if (error instanceof ChatRequestError) {
    if (error.isQuotaExceeded) return 'ai-quota-exceeded'
    if (error.isNotConfigured) {
      return isAiOn() ? 'ai-not-configured' : 'ai-disabled-description'
    }
    if (error.isWebSearchUnavailable) return 'web-search-unavailable'
  }
  return isForbiddenError(error) ? 'ai-provider-forbidden' : undefined
}
