import { readFile } from 'node:fs/promises'
import type { ChatFilePart, MessagePart } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { storedNameOf } from '../../files/filePath.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { describePictures } from './describePictures.ts'

interface ContextSource {
  database: Database
  files: FileStore
  ownerId: string
  conversationId: string
  /** Messages that the last question replaces. */
  replaced: readonly string[]
  canSee: boolean
  /** Describes the pictures to a model that can't see. */
  seer?: ModelServer
  signal: AbortSignal
}

const attachment = 'quenzo-attachment:'

/** A conversation as the model reads it, with the notes and pictures of every question, up to the last one. */
export async function readContext(source: ContextSource): Promise<ModelMessage[]> {
  const rows = await source.database
    .selectFrom('conversationMessage')
    .select(['id', 'role', 'partsJson', 'referencePrompt'])
    .where('conversationId', '=', source.conversationId)
    .orderBy('position')
    .execute()
  // An answer behind the last question is the one that the user wants again.
  const end = rows.findLastIndex(({ role }) => role === 'user') + 1
  const messages: ModelMessage[] = []
  for (const row of rows.slice(0, end)) {
    if (source.replaced.includes(row.id)) continue
    const { role } = row
    const parts: MessagePart[] = JSON.parse(row.partsJson)
    // Strict servers refuse answers without a word.
    const words = parts.flatMap(textOf).filter((text) => text.trim())
    if (role !== 'user') {
      if (words.length > 0) messages.push({ role, content: words.join('\n\n') })
      continue
    }
    const urls = source.canSee || source.seer ? await picturesOf(source, parts) : []
    const notes = source.seer ? await describePictures(source, source.seer, row, urls) : row.referencePrompt
    const text = [notes, ...words].filter(Boolean).join('\n\n')
    const pictures = urls.map((url) => ({ type: 'image_url' as const, image_url: { url } }))
    const hasPictures = source.canSee && urls.length > 0
    messages.push({ role, content: hasPictures ? [{ type: 'text', text }, ...pictures] : text })
  }
  return messages
}

function textOf(part: MessagePart): string[] {
  if (part.type === 'text') return [part.text]
  return part.type === 'data-generated-image' ? [`[A picture that you have drawn: ${part.data.prompt}]`] : []
}

async function picturesOf(source: ContextSource, parts: readonly MessagePart[]): Promise<string[]> {
  const urls = await Promise.all(
    parts.filter((part) => part.type === 'file').map((part) => dataUrl(source, part)),
  )
  return urls.filter((url) => url !== undefined)
}

/** The bytes of one of the user's own pictures. Any other address is none of the model's business. */
async function dataUrl({ database, files, ownerId }: ContextSource, { url }: ChatFilePart) {
  const own = database.selectFrom('file').select(['storedAs', 'mime']).where('ownerId', '=', ownerId)
  const file = await (url.startsWith(attachment)
    ? own.where('id', '=', url.slice(attachment.length))
    : own.where('storedAs', '=', storedNameOf(url) ?? '')
  ).executeTakeFirst()
  if (!file?.mime.startsWith('image/')) return undefined
  const bytes = await files.withPath(file.storedAs, (path) => readFile(path)).catch(() => undefined)
  return bytes && `data:${file.mime};base64,${bytes.toString('base64')}`
}
