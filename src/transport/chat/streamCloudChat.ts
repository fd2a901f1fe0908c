import type { ChatRefusal, ChatRequest, ChatStreamEvent } from '../../contracts/ai/chat.ts'
import { translations } from '../../texts/translations.ts'
import { apiUrl } from '../apiOrigin.ts'
import { sendingTime } from '../sendingTime.ts'
import { userFetch } from '../session/ownSession.ts'
import { ChatRequestError } from './ChatRequestError.ts'
import { createIdleAbortSignal } from './createIdleAbortSignal.ts'
import { readEvents } from './readEvents.ts'

export interface ChatCallbacks {
  onConversation: (id: string) => void
  onCloudTurn?: (id: string) => void
  /** The service has accepted the question, and will answer. */
  onAccepted?: () => void
  onText: (delta: string) => void
  onToolCall: (call: { toolCallId: string; toolName: string; args: object }) => void
  onToolInput: (toolCallId: string, input: unknown) => void
  onToolResult: (result: { toolCallId: string; result: unknown }) => void
  /** The whole reasoning so far. */
  onReasoning?: (text: string) => void
}

/** Sends a question, and reports its answer piece by piece. Rejects if the answer fails, or is aborted. */
export async function streamCloudChat(request: ChatRequest, callbacks: ChatCallbacks, abort?: AbortSignal) {
  const body = JSON.stringify(request)
  const idle = createIdleAbortSignal(abort, sendingTime(body))
  try {
    const response = await userFetch(apiUrl('/api/chat'), {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body,
      signal: idle.signal,
    })
    idle.refresh()
    // A refused request may still have created its conversation.
    const conversationId = response.headers.get('x-conversation-id')
    if (conversationId) callbacks.onConversation(conversationId)
    const cloudTurnId = response.headers.get('x-cloud-turn-id')
    if (cloudTurnId) callbacks.onCloudTurn?.(cloudTurnId)
    if (!response.ok || !response.body) throw await refusalOf(response)
    callbacks.onAccepted?.()
    for await (const event of readEvents<ChatStreamEvent>(response.body, idle.refresh)) {
      report(event, callbacks)
    }
  } catch (error) {
    // The browser's own words for a connection that broke in mid-answer.
    if (error instanceof TypeError) {
      const message = translations.t('service-not-reached')
      throw new ChatRequestError({ status: 0, error: 'connection_lost', message })
    }
    if (!idle.hasTimedOut) throw error
    const message = 'AI response timed out. Please retry.'
    throw new ChatRequestError({ status: 504, error: 'chat_timeout', message })
  } finally {
    idle.cleanup()
  }
}

async function refusalOf(response: Response): Promise<ChatRequestError> {
  const body: ChatRefusal | null = await response.json().catch(() => null)
  return new ChatRequestError({ ...body, status: response.status })
}

function report(event: ChatStreamEvent, callbacks: ChatCallbacks) {
  switch (event.type) {
    case 'text-delta':
      if (typeof event.delta === 'string') callbacks.onText(event.delta)
      break
    case 'tool-input-start':
      callbacks.onToolCall({ toolCallId: event.toolCallId, toolName: event.toolName, args: {} })
      break
    case 'tool-input-available':
      callbacks.onToolInput(event.toolCallId, event.input)
      break
    case 'tool-output-available':
      callbacks.onToolResult({ toolCallId: event.toolCallId, result: event.output })
      break
    case 'data-reasoning':
      if (typeof event.data === 'string') callbacks.onReasoning?.(event.data)
      break
    case 'error': {
      const message = event.errorText || event.error?.message || 'chat error'
      throw event.status ? new ChatRequestError({ status: event.status, message }) : new Error(message)
    }
  }
}
