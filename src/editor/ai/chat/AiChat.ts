import { nanoid } from 'platejs'
import type {
  AiChatMessage,
  AiChatPart,
  AiCommandEvent,
  AiCommandRequest,
  AiDataPart,
  EditorAiPlace,
} from '../../../contracts/ai/editorCommand.ts'
import { readEvents } from '../../../transport/chat/readEvents.ts'
import { inPortions } from './inPortions.ts'

/** "submitted" until the first words arrive. */
type AiChatStatus = 'ready' | 'submitted' | 'streaming' | 'error'

/** A chat as it is at one moment. Each change is a new object, so that it can be compared. */
export interface AiChat {
  messages: readonly AiChatMessage[]
  status: AiChatStatus
  error?: Error
  /** Why the last answer is not whole: the user has stopped it, or the model wrote no further. */
  brokenOff?: 'stopped' | 'cut off'
  /** Resolves when the answer has ended, however it did. */
  sendMessage: (text: string, place: EditorAiPlace) => Promise<void>
  /** Asks for the last answer again. */
  regenerate: (place: EditorAiPlace) => Promise<void>
  stop: () => void
  /** Also forgets an error. */
  setMessages: (messages: readonly AiChatMessage[]) => void
}

export type AiChatRequest = Omit<AiCommandRequest, 'modelId' | 'editorContext'>

/** Sends a request. Resolves with the body of the answer, or rejects with the reason of its refusal. */
export type AiTransport = (
  request: AiChatRequest,
  signal: AbortSignal,
) => Promise<ReadableStream<Uint8Array<ArrayBuffer>>>

interface ChatOptions {
  id: string
  transport: AiTransport
  onData: (part: AiDataPart) => void
  onChange: (chat: AiChat) => void
}

export const isBusy = ({ status }: AiChat) => status === 'submitted' || status === 'streaming'

/** The first text of the last answer. */
export function answerText({ messages }: AiChat): string {
  const last = messages.at(-1)
  const text = last?.role === 'assistant' && last.parts.find((part) => part.type === 'text')
  return text && 'text' in text ? text.text : ''
}

/** A chat that streams one answer at a time. */
export function createAiChat({ id, transport, onData, onChange }: ChatOptions): AiChat {
  let controller: AbortController | undefined

  const update = (change: Partial<Pick<AiChat, 'messages' | 'status' | 'error' | 'brokenOff'>>) => {
    chat = { ...chat, ...change }
    onChange(chat)
  }

  async function request(
    messages: readonly AiChatMessage[],
    request: Pick<AiChatRequest, 'ctx' | 'trigger' | 'messageId'>,
  ) {
    controller?.abort()
    const own = new AbortController()
    controller = own
    update({ messages, status: 'submitted', error: undefined, brokenOff: undefined })
    let brokenOff: AiChat['brokenOff']
    try {
      const body = await transport({ ...request, id, messages }, own.signal)
      let answer: AiChatMessage = { id: nanoid(), role: 'assistant', parts: [] }
      for await (const event of inPortions(readEvents<AiCommandEvent>(body))) {
        if (own.signal.aborted) return
        if (event.type === 'error') throw new Error(event.errorText)
        if (event.type === 'finish' && event.finishReason) brokenOff = 'cut off'
        const next = withEvent(answer, event)
        const hasGrown = next.parts !== answer.parts
        answer = next
        if (hasGrown) update({ messages: [...messages, answer], status: 'streaming' })
        if (isData(event)) onData(event)
      }
      if (controller === own) update({ status: 'ready', brokenOff })
    } catch (error) {
      // Stopped on purpose, or followed by another request.
      if (own.signal.aborted) return
      update({ status: 'error', error: error instanceof Error ? error : new Error(String(error)), brokenOff })
    } finally {
      if (controller === own) controller = undefined
    }
  }

  let chat: AiChat = {
    messages: [],
    status: 'ready',
    sendMessage: (text, ctx) => {
      const question: AiChatMessage = { id: nanoid(), role: 'user', parts: [{ type: 'text', text }] }
      return request([...chat.messages, question], { ctx, trigger: 'submit-message' })
    },
    regenerate: async (ctx) => {
      const question = chat.messages.findLastIndex(({ role }) => role === 'user')
      if (question < 0) return
      const messageId = chat.messages[question + 1]?.id
      await request(chat.messages.slice(0, question + 1), { ctx, trigger: 'regenerate-message', messageId })
    },
    stop: () => {
      if (!controller) return
      controller.abort()
      controller = undefined
      update({ status: 'ready', brokenOff: 'stopped' })
    },
    setMessages: (messages) => {
      const { status } = chat
      update({ messages, status: status === 'error' ? 'ready' : status, error: undefined })
    },
  }
  return chat
}

const isData = (event: AiCommandEvent): event is Extract<AiCommandEvent, AiDataPart> =>
  event.type.startsWith('data-')

/** The answer with what an event adds to it. Unchanged by all others. */
function withEvent(answer: AiChatMessage, event: AiCommandEvent): AiChatMessage {
  if (event.type === 'start' && event.messageId) return { ...answer, id: event.messageId }
  if (event.type === 'text-start') return { ...answer, parts: [...answer.parts, { type: 'text', text: '' }] }
  if (event.type === 'text-delta') {
    const index = answer.parts.findLastIndex(({ type }) => type === 'text')
    const part = answer.parts[index]
    const text = (part && 'text' in part ? part.text : '') + event.delta
    return { ...answer, parts: replaced(answer.parts, index, { type: 'text', text }) }
  }
  if (!isData(event) || event.transient) return answer
  const { type, id, data } = event
  const index = id
    ? answer.parts.findIndex((part) => part.type === type && 'id' in part && part.id === id)
    : -1
  return { ...answer, parts: replaced(answer.parts, index, { type, ...(id && { id }), data }) }
}

/** With a part in the place of another, or at the end. */
const replaced = (parts: readonly AiChatPart[], index: number, part: AiChatPart): AiChatPart[] =>
  index < 0 ? [...parts, part] : parts.with(index, part)
