import type { ChatRefusal } from '../../contracts/ai/chat.ts'

interface Refusal extends ChatRefusal {
  status: number
}

/** The service has refused a question, or the answer did not arrive in time. */
export class ChatRequestError extends Error {
  override readonly name = 'ChatRequestError'
  readonly status: number
  readonly code: string | undefined
  /** As the service sent it. */
  readonly balance: unknown

  constructor({ status, error, message, balance }: Refusal) {
    super(message || `chat request failed (${status})`)
    this.status = status
    this.code = error
    this.balance = balance
  }

  get isQuotaExceeded(): boolean {
    return this.status === 429 || this.code === 'ai_quota_exceeded'
  }

  get isNotConfigured(): boolean {
    return this.status === 503 || this.code === 'chat_not_configured'
  }

  get isWebSearchUnavailable(): boolean {
    return this.code === 'web_search_unavailable'
  }
}
