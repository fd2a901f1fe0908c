import type { ChatRequestMessage, MessagePart } from '../../contracts/ai/chat.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { imageContextLine } from '../../transport/chatTexts.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { buildReferenceNotesPrompt, type ReferencedNote } from './buildReferenceNotesPrompt.ts'
import type { ChatMessage } from './ChatMessage.ts'

/**
 * The messages of a request. The service has the pictures and notes of the questions that it accepted; only others
 * carry theirs.
 */
export const buildChatMessages = async (messages: readonly ChatMessage[]): Promise<ChatRequestMessage[]> =>
  (await Promise.all(messages.map(toRequest))).flat()

/** A note as it is now: people may have written on in it since they chose it, and drafts have only its title. */
async function latest(note: ReferencedNote): Promise<ReferencedNote> {
  try {
    return await apiClient.note.get.query({ id: note.id ?? '' })
  } catch (error) {
    // Without its text, the model would answer as if the note were empty. One that was deleted has none.
    if (note.content || errorCode(error) === 'NOT_FOUND') return note
    throw error
  }
}

async function toRequest({
  id,
  role,
  content,
  metadata,
  extras,
  isUnsent,
}: ChatMessage): Promise<ChatRequestMessage[]> {
  const { generatedImages = [] } = metadata
  const text = [content, ...generatedImages.map(imageContextLine)].filter(Boolean).join('\n')
  const parts: MessagePart[] = [{ type: 'text', text }]
  if (!isUnsent) return [{ id, role, parts, isStored: true }]
  if (!extras) return [{ id, role, parts }]
  const { images, references, notes } = extras
  parts.push(...images)
  if (references.length > 0) parts.push({ type: 'data-references', data: references })
  const question = { id, role, parts }
  const prompt = buildReferenceNotesPrompt(await Promise.all(notes.map(latest)))
  if (!prompt) return [question]
  return [
    { id: id.replace(/^u-/, 'refs-'), role: 'system', parts: [{ type: 'text', text: prompt }] },
    question,
  ]
}
