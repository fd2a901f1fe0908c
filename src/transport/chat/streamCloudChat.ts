import type { ChatRefusal, ChatRequest, ChatStreamEvent } from '../../contracts/ai/chat.ts'
import { translations } from '../../texts/translations.ts'
import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../session/ownSession.ts'
import { ChatRequestError } from './ChatRequestError.ts'
import { createIdleAbortSignal } from './createIdleAbortSignal.ts'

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
  const idle = createIdleAbortSignal(abort)
  try {
    const response = await userFetch(apiUrl('/api/chat'), {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(request),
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
    for await (const line of linesOf(response.body, idle.refresh)) {
      const event = parseEvent(line)
      if (event) report(event, callbacks)
    }
  } catch (error) {
    // The browser's own words for a connection that broke in mid-answer.
    if (error instanceof TypeError) throw new Error(translations.t('service-not-reached'))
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

/** The complete lines of a body. Not `for await` over the body itself, which Safari lacks. */
async function* linesOf(
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
  onData: () => void,
): AsyncGenerator<string> {
  const reader = body.pipeThrough(new TextDecoderStream()).getReader()
  let rest = ''
  try {
    for (;;) {
      const { done, value } = await reader.read()
      if (done) return
      onData()
      const lines = (rest + value).split('\n')
      rest = lines.pop() ?? ''
      yield* lines
    }
  } finally {
    // After an error event, the rest of the answer is of no use.
    await reader.cancel().catch(() => {})
  }
}

/** Comments, other fields and broken lines carry no event. */
function parseEvent(line: string): ChatStreamEvent | undefined {
  const text = line.trim()
  if (!text.startsWith('data:')) return undefined
  try {
    const event = JSON.parse(text.slice('data:'.length))
    return typeof event === 'object' && event !== null ? event : undefined
  } catch {
    return undefined
  }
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
    case 'error':
      throw new Error(event.errorText || event.error?.message || 'chat error')
  }
}
