import type { ChatRequestMessage, MessagePart } from '../../contracts/ai/chat.ts'
import { imageContextLine } from '../../transport/chatTexts.ts'
import { buildReferenceNotesPrompt } from './buildReferenceNotesPrompt.ts'
import type { ChatMessage } from './ChatMessage.ts'

/**
 * The messages of a request. The service has the pictures and notes of the questions that it accepted; only others
 * carry theirs.
 */
export function buildChatMessages(messages: readonly ChatMessage[], systemPrompt = ''): ChatRequestMessage[] {
  const prompt = systemPrompt ? [systemMessage(`sys-${Date.now()}`, systemPrompt)] : []
  return [...prompt, ...messages.flatMap(toRequest)]
}

const systemMessage = (id: string, text: string): ChatRequestMessage => ({
  id,
  role: 'system',
  parts: [{ type: 'text', text }],
})

function toRequest({ id, role, content, metadata, extras, isUnsent }: ChatMessage): ChatRequestMessage[] {
  const { generatedImage } = metadata
  const text = [content, generatedImage && imageContextLine(generatedImage)].filter(Boolean).join('\n')
  const parts: MessagePart[] = [{ type: 'text', text }]
  if (!isUnsent || !extras) return [{ id, role, parts }]
  const { images, references, notes } = extras
  parts.push(...images)
  if (references.length > 0) parts.push({ type: 'data-references', data: references })
  const question = { id, role, parts }
  const prompt = buildReferenceNotesPrompt(notes)
  return prompt ? [systemMessage(id.replace(/^u-/, 'refs-'), prompt), question] : [question]
}
