import { randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import type { ChatGeneratedImage } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { filePath } from '../../files/filePath.ts'
import { callModelServer, type ModelServer } from '../models/ModelServer.ts'
import type { ChatTool } from './ChatTool.ts'

interface Studio {
  database: Database
  files: FileStore
  ownerId: string
}

interface Drawing {
  data?: { b64_json?: string; revised_prompt?: string }[]
}

/** Draws with the model that the user has bound to pictures. The picture becomes one of the user's files. */
export const drawingTool = (studio: Studio, painter: ModelServer): ChatTool => ({
  name: 'image_generate',
  description: 'Draws a picture and shows it to the user.',
  parameters: {
    type: 'object',
    properties: { prompt: { type: 'string', description: 'What the picture shows, in detail' } },
    required: ['prompt'],
  },
  run: async ({ prompt }, signal) => ({
    kind: 'generated-image',
    ...(await drawPicture(studio, painter, String(prompt ?? ''), signal)),
  }),
})

async function drawPicture(
  { database, files, ownerId }: Studio,
  painter: ModelServer,
  prompt: string,
  signal: AbortSignal,
): Promise<ChatGeneratedImage> {
  const response = await callModelServer(painter, '/images/generations', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ model: painter.modelKey, prompt, n: 1, response_format: 'b64_json' }),
    signal,
  })
  const { data }: Drawing = await response.json()
  const { b64_json: picture, revised_prompt: revisedPrompt } = data?.[0] ?? {}
  if (!picture) throw new Error('The model has drawn nothing.')
  await painter.countUse('imageGeneration', 0)
  const bytes = Buffer.from(picture, 'base64')
  const mediaType = bytes[0] === 0xff ? 'image/jpeg' : 'image/png'
  const name = `${prompt.slice(0, 60).replaceAll('/', ' ').trim() || 'picture'}.${mediaType.slice('image/'.length)}`
  const storedAs = await files.save(Readable.from([bytes]), name)
  const attachmentId = randomUUID()
  const file = { id: attachmentId, ownerId, noteId: null, position: 0, name, storedAs, mime: mediaType }
  await database
    .insertInto('file')
    .values({ ...file, size: bytes.length, metadataJson: '{}', createdAt: Date.now() })
    .execute()
  const image = { attachmentId, url: filePath({ storedAs }), mediaType, prompt, size: bytes.length }
  return { ...image, ...(revisedPrompt && { revisedPrompt }) }
}
