import { readFile } from 'node:fs/promises'
import type { ChatFilePart, MessagePart } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { storedNameOf } from '../../files/filePath.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'

interface ContextSource {
  database: Database
  files: FileStore
  ownerId: string
  conversationId: string
  canSee: boolean
}

const attachment = 'quenzo-attachment:'

/** A conversation as the model reads it, with the notes and pictures of every question, up to the last one. */
export async function readContext(source: ContextSource): Promise<ModelMessage[]> {
  const rows = await source.database
    .selectFrom('conversationMessage')
    .select(['role', 'partsJson', 'referencePrompt'])
    .where('conversationId', '=', source.conversationId)
    .orderBy('position')
    .execute()
  // An answer behind the last question is the one that the user wants again.
  const end = rows.findLastIndex(({ role }) => role === 'user') + 1
  const messages: ModelMessage[] = []
  for (const { role, partsJson, referencePrompt } of rows.slice(0, end)) {
    const parts: MessagePart[] = JSON.parse(partsJson)
    const text = [referencePrompt, ...parts.flatMap(textOf)].filter(Boolean).join('\n\n')
    if (role !== 'user') {
      if (text) messages.push({ role, content: text })
      continue
    }
    const pictures = source.canSee ? await picturesOf(source, parts) : []
    const content = [{ type: 'text' as const, text }, ...pictures]
    messages.push({ role, content: pictures.length > 0 ? content : text })
  }
  return messages
}

function textOf(part: MessagePart): string[] {
  if (part.type === 'text') return [part.text]
  return part.type === 'data-generated-image' ? [`[A picture that you have drawn: ${part.data.prompt}]`] : []
}

async function picturesOf(source: ContextSource, parts: readonly MessagePart[]) {
  const urls = await Promise.all(
    parts.filter((part) => part.type === 'file').map((part) => dataUrl(source, part)),
  )
  return urls.flatMap((url) => (url ? [{ type: 'image_url' as const, image_url: { url } }] : []))
}

/** The bytes of one of the user's own pictures. Any other address is none of the model's business. */
async function dataUrl({ database, files, ownerId }: ContextSource, { url }: ChatFilePart) {
  const own = database.selectFrom('file').select(['storedAs', 'mime']).where('ownerId', '=', ownerId)
  const file = await (url.startsWith(attachment)
    ? own.where('id', '=', url.slice(attachment.length))
    : own.where('storedAs', '=', storedNameOf(url) ?? '')
  ).executeTakeFirst()
  if (!file?.mime.startsWith('image/')) return undefined
  const bytes = await readFile(files.pathOf(file.storedAs)).catch(() => undefined)
  return bytes && `data:${file.mime};base64,${bytes.toString('base64')}`
}
