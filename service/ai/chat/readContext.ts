import { buffer } from 'node:stream/consumers'
import type { MessagePart } from '../../../src/contracts/ai/chat.ts'
import { withoutQuestions } from '../../../src/contracts/ai/withoutQuestions.ts'
import { isOwn, listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { filePath, storedNameOf } from '../../files/filePath.ts'
import { withoutMetadata } from '../../files/metadata/withoutMetadata.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { describePictures, isDescribed } from './describePictures.ts'
import { forgetDeletedNotes } from './forgetDeletedNotes.ts'
import { messagesInOrder } from './messagesInOrder.ts'

interface ContextSource {
  database: Database
  files: FileStore
  ownerId: string
  conversationId: string
  /** The question to answer. */
  questionId: string
  /** Questions that it replaces. */
  replaces: readonly string[]
  canSee: boolean
  /** Describes the pictures to a model that can't see. */
  seer?: ModelServer
  signal: AbortSignal
}

interface Picture {
  storedAs: string
  mime: string
  size: number
}

const attachment = 'quenzo-attachment:'

/** Bytes. Each is in memory several times while a model is asked. */
const largestPicture = 20_000_000
const largestPictures = 50_000_000

const tooLarge = '[A picture is missing here: it was too large for you to see.]'
const unseen = '[A picture is missing here: this model sees none.]'

/** A conversation as the model reads it, with the notes and pictures of every question, up to the one to answer. */
export async function readContext(source: ContextSource): Promise<ModelMessage[]> {
  await forgetDeletedNotes(source.database, source.conversationId)
  const rows = await messagesInOrder(source.database, source.conversationId)
    .select(['id', 'role', 'partsJson', 'referencePrompt'])
    .execute()
  // An answer behind it is the one that the user wants again.
  const end = rows.findIndex(({ id }) => id === source.questionId) + 1
  const isSeen = source.canSee || source.seer !== undefined
  const messages: ModelMessage[] = []
  let room = largestPictures
  // From the last question back, whose pictures matter most.
  for (const row of withoutQuestions(rows.slice(0, end), source.replaces).reverse()) {
    const { role } = row
    const parts: MessagePart[] = JSON.parse(row.partsJson)
    // Strict servers refuse answers without a word.
    const words = parts.flatMap(textOf).filter((text) => text.trim())
    if (role !== 'user') {
      if (words.length > 0) messages.push({ role, content: words.join('\n\n') })
      continue
    }
    const isKnown = source.seer !== undefined && isDescribed(row)
    const shown = await findPictures(source, parts)
    const fitting = shown.filter(({ size }) => {
      if (!isSeen || size > largestPicture) return false
      // The model reads its description instead.
      if (isKnown) return true
      room -= size
      return room >= 0
    })
    const urls = isKnown ? [] : await readPictures(source, fitting)
    const notes = source.seer ? await describePictures(source, source.seer, row, urls) : row.referencePrompt
    const missing = shown.slice(fitting.length).map(() => (isSeen ? tooLarge : unseen))
    const text = [notes, ...words, ...missing].filter(Boolean).join('\n\n')
    const pictures = urls.map((url) => ({ type: 'image_url' as const, image_url: { url } }))
    const hasPictures = source.canSee && urls.length > 0
    messages.push({ role, content: hasPictures ? [{ type: 'text', text }, ...pictures] : text })
  }
  return messages.reverse()
}

function textOf(part: MessagePart): string[] {
  if (part.type === 'text') return [part.text]
  return part.type === 'data-generated-image' ? [`[A picture that you have drawn: ${part.data.prompt}]`] : []
}

/** The user's own pictures in a question, each once. Any other address is none of the model's business. */
async function findPictures(
  { database, ownerId }: ContextSource,
  parts: readonly MessagePart[],
): Promise<Picture[]> {
  const urls = parts.flatMap((part) => (part.type === 'file' ? part.url : []))
  const ids = urls.map((url) => (url.startsWith(attachment) ? url.slice(attachment.length) : ''))
  const names = urls.map((url) => storedNameOf(url) ?? '')
  const files = await database
    .selectFrom('file')
    .select(['id', 'storedAs', 'mime', 'size'])
    .where(isOwn(ownerId))
    .where((is) =>
      is.or([
        is('id', 'in', is.selectFrom(listed(ids)).select('value')),
        is('storedAs', 'in', is.selectFrom(listed(names)).select('value')),
      ]),
    )
    .execute()
  const named = new Map(
    files.flatMap((file) => [[attachment + file.id, file] as const, [filePath(file), file]]),
  )
  const pictures = new Set(urls.map((url) => named.get(url)))
  return [...pictures].flatMap((file) => (file?.mime.startsWith('image/') ? file : []))
}

async function readPictures({ files }: ContextSource, pictures: readonly Picture[]): Promise<string[]> {
  const urls = await Promise.all(
    pictures.map(async ({ storedAs, mime }) => {
      const bytes = await readForOthers(files, storedAs).catch(() => undefined)
      return bytes && `data:${mime};base64,${bytes.toString('base64')}`
    }),
  )
  return urls.filter((url) => url !== undefined)
}

/** The provider of a model doesn't learn where a photo was taken, either. */
async function readForOthers(files: FileStore, storedAs: string): Promise<Buffer | undefined> {
  const original = await files.find(storedAs)
  if (!original) return
  const shown = await withoutMetadata(storedAs, original)
  return buffer(await shown.open({ start: 0, end: shown.size - 1 }))
}
