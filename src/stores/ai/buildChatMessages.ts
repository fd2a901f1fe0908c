import type { ChatRequestMessage, MessagePart } from '../../contracts/ai/chat.ts'
import { imageContextLine } from '../../transport/chatTexts.ts'
import { buildReferenceNotesPrompt } from './buildReferenceNotesPrompt.ts'
import type { ChatMessage } from './ChatMessage.ts'

/**
 * The messages of a request. The service has the pictures and notes of the questions that it accepted; only others
 * carry theirs.
 */
export const buildChatMessages = (messages: readonly ChatMessage[]): ChatRequestMessage[] =>
  messages.flatMap(toRequest)

function toRequest({ id, role, content, metadata, extras, isUnsent }: ChatMessage): ChatRequestMessage[] {
  const { generatedImage } = metadata
  const text = [content, generatedImage && imageContextLine(generatedImage)].filter(Boolean).join('\n')
  const parts: MessagePart[] = [{ type: 'text', text }]
  if (!isUnsent) return [{ id, role, parts, isStored: true }]
  if (!extras) return [{ id, role, parts }]
  const { images, references, notes } = extras
  parts.push(...images)
  if (references.length > 0) parts.push({ type: 'data-references', data: references })
  const question = { id, role, parts }
  const prompt = buildReferenceNotesPrompt(notes)
  if (!prompt) return [question]
  return [
    { id: id.replace(/^u-/, 'refs-'), role: 'system', parts: [{ type: 'text', text: prompt }] },
    question,
  ]
}
