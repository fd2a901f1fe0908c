import { randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { filePath } from '../files/filePath.ts'
import { callModelServer, ModelRefusal, type ModelServer, mostBytesOfWork } from './models/ModelServer.ts'

/** Milliseconds. */
const patience = 300_000

interface Drawing {
  data?: { b64_json?: string; revised_prompt?: string }[]
}

export interface Picture {
  bytes: Buffer
  mediaType: string
  /** What the model made of the request. */
  revisedPrompt?: string | undefined
}

/** Draws with a model that the user has bound to pictures. */
export async function drawPicture(
  painter: ModelServer,
  prompt: string,
  signal?: AbortSignal,
): Promise<Picture> {
  const tooLate = AbortSignal.timeout(patience)
  const ask = (format: object) => {
    const init = {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ model: painter.modelKey, prompt, n: 1, ...format }),
      signal: signal ? AbortSignal.any([signal, tooLate]) : tooLate,
    }
    return callModelServer(painter, '/images/generations', init, mostBytesOfWork)
  }
  const response = await ask({ response_format: 'b64_json' }).catch((error) => {
    // Some models always answer in this format, and refuse to be asked for it.
    if (error instanceof ModelRefusal && error.status === 400) return ask({})
    throw error
  })
  const { data }: Drawing = await response.json()
  const { b64_json: picture, revised_prompt: revisedPrompt } = data?.[0] ?? {}
  if (!picture) throw new Error('The model has drawn nothing.')
  await painter.countUse('imageGeneration', 0)
  const bytes = Buffer.from(picture, 'base64')
  return { bytes, mediaType: pictureType(bytes), revisedPrompt }
}

function pictureType(bytes: Buffer): string {
  if (bytes[0] === 0xff) return 'image/jpeg'
  return bytes.toString('latin1', 8, 12) === 'WEBP' ? 'image/webp' : 'image/png'
}

export interface Studio {
  database: Database
  files: FileStore
  ownerId: string
}

/** Puts a picture among the user's files. */
export async function keepPicture(
  { database, files, ownerId }: Studio,
  { bytes, mediaType }: Picture,
  title: string,
) {
  const name = `${title}.${mediaType.slice('image/'.length)}`
  const storedAs = await files.save(Readable.from([bytes]), name)
  const id = randomUUID()
  const file = { id, ownerId, noteId: null, position: 0, name, storedAs, mime: mediaType, size: bytes.length }
  await database
    .insertInto('file')
    .values({ ...file, metadataJson: '{}', createdAt: Date.now() })
    .execute()
  return { attachmentId: id, fileName: name, filePath: filePath({ storedAs }), mediaType, size: bytes.length }
}
