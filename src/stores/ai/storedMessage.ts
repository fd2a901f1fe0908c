import type { ChatGeneratedImage, MessagePart, StoredAgentEvent } from '../../contracts/ai/chat.ts'
import type { StoredMessage } from '../../contracts/ai/conversation.ts'
import { messageText } from '../../transport/chatTexts.ts'
import type { AssistantMetadata, ChatMessage, QuestionExtras, TokenUsage, ToolCall } from './ChatMessage.ts'

/** A message of the service, as the conversation shows it. */
export function fromStoredMessage({
  id,
  role,
  parts,
  agentEvents = [],
  createdAt,
}: StoredMessage): ChatMessage {
  const generatedImages = generatedImagesOf(parts)
  return {
    id,
    role,
    content: messageText(parts),
    metadata: { ...foldStoredEvents(agentEvents), ...(generatedImages.length > 0 && { generatedImages }) },
    extras: role === 'user' ? extrasOf(parts) : undefined,
    createdAt: new Date(createdAt),
  }
}

const generatedImagesOf = (parts: readonly MessagePart[]) =>
  parts
    .flatMap((part) => (part.type === 'data-generated-image' ? part.data : []))
    .filter(isChatGeneratedImage)

export function isChatGeneratedImage(value: unknown): value is ChatGeneratedImage {
  if (typeof value !== 'object' || value === null) return false
  const image: Partial<Record<keyof ChatGeneratedImage, unknown>> = value
  return [image.attachmentId, image.url, image.mediaType, image.prompt].every(
    (text) => typeof text === 'string',
  )
}

function extrasOf(parts: readonly MessagePart[]): QuestionExtras | undefined {
  const images = parts.filter((part) => part.type === 'file')
  const references = parts.flatMap((part) => (part.type === 'data-references' ? part.data : []))
  if (images.length + references.length === 0) return undefined
  return { images, references, notes: [], files: [] }
}

/** What stored events tell of an answer: its tools, its reasoning and what it used. */
function foldStoredEvents(events: readonly StoredAgentEvent[]): AssistantMetadata {
  const calls = new Map<string, ToolCall>()
  const metadata: Required<Pick<AssistantMetadata, 'toolResults'>> & AssistantMetadata = { toolResults: [] }

  function finish(toolCallId: string, fallbackName: string, result: unknown, toolName?: unknown) {
    const call = calls.get(toolCallId)
    const name = textOf(toolName) ?? call?.toolName ?? fallbackName
    metadata.toolResults.push({ toolCallId, toolName: name, args: call?.args ?? {}, result })
  }

  for (const { type, payload, itemId, sequence } of events) {
    const toolCallId = String(payload.requestId ?? itemId ?? sequence)
    const commandId = String(itemId ?? sequence)
    switch (type) {
      case 'tool.started': {
        const toolName = textOf(payload.toolName) ?? 'tool'
        calls.set(toolCallId, { toolCallId, toolName, args: payload.input ?? {} })
        break
      }
      case 'tool.completed':
        finish(toolCallId, 'tool', payload.result, payload.toolName)
        break
      case 'tool.failed':
        finish(toolCallId, 'tool', { error: payload.message, code: payload.code }, payload.toolName)
        break
      case 'command.started': {
        const args = { ...recordOf(payload.invocation), cwd: payload.cwd }
        calls.set(commandId, { toolCallId: commandId, toolName: 'process.exec', args })
        break
      }
      case 'command.completed':
        finish(commandId, 'process.exec', payload)
        break
      case 'reasoning.summary':
        metadata.reasoning = textOf(payload.text)
        metadata.reasoningDuration = numberOf(payload.durationMs) || undefined
        break
      case 'usage.recorded':
        metadata.usage = usageOf(payload)
        break
    }
  }
  // A cloud answer keeps its reasoning as an event, which makes it no agent's answer.
  const isAgentRun = events.some(({ type }) => type !== 'reasoning.summary')
  const { toolResults, reasoning, reasoningDuration, usage } = metadata
  return {
    ...(calls.size > 0 && { toolCalls: [...calls.values()], toolResults }),
    ...(reasoning && { reasoning, ...(reasoningDuration && { reasoningDuration }) }),
    ...(usage && { usage }),
    ...(isAgentRun && { agentEvents: [...events] }),
  }
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)
const numberOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0)
const recordOf = (value: unknown) => (typeof value === 'object' && value !== null ? value : {})

function usageOf({ inputTokens, outputTokens }: StoredAgentEvent['payload']): TokenUsage {
  const [promptTokens, completionTokens] = [numberOf(inputTokens), numberOf(outputTokens)]
  return { promptTokens, completionTokens, totalTokens: promptTokens + completionTokens }
}
