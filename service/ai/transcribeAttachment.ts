import { openAsBlob } from 'node:fs'
import type { ServerResponse } from 'node:http'
import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { answerJson, answerMessage } from '../http/answers.ts'
import type { Chat } from './chat/chatRoute.ts'
import { findModelFor } from './models/findModels.ts'
import type { ModelServer } from './models/ModelServer.ts'
import { textOf } from './transcribe.ts'

interface Transcription {
  status: 'pending' | 'completed' | 'failed'
  text?: string
}

/** POST /api/ai/transcribe/attachment/ID: the words of one of the user's recordings, which stay with the file. */
export async function transcribeAttachment(
  chat: Chat,
  ownerId: string,
  id: string,
  response: ServerResponse,
) {
  const { database, settings } = chat
  const model = await findModelFor(database, ownerId, 'transcription', settings)
  if (!model) return answerJson(response, 200, { status: 'unconfigured' })
  const file = await database
    .selectFrom('file')
    .select(['storedAs', 'name', 'mime', 'metadataJson'])
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!file) return answerMessage(response, 404, 'This file does not exist.')
  if (!/^(?:audio|video)\//.test(file.mime))
    return answerMessage(response, 400, 'Nobody speaks in this file.')
  // Each transcription costs money.
  const { transcription }: { transcription?: Transcription } = JSON.parse(file.metadataJson)
  if (transcription?.status === 'completed') return answerJson(response, 200, transcription)

  const listening = running.get(id) ?? listen(chat, model, { ...file, id }).finally(() => running.delete(id))
  running.set(id, listening)
  answerJson(response, 200, await listening)
}

/** By file: two devices may ask at once, and both would pay. */
const running = new Map<string, Promise<Transcription>>()

interface Recording {
  id: string
  storedAs: string
  name: string
  mime: string
}

async function listen(
  { database, files }: Chat,
  model: ModelServer,
  { id, storedAs, name, mime }: Recording,
): Promise<Transcription> {
  const save = (result: Transcription) => saveTranscription(database, id, result)
  await save({ status: 'pending' })
  try {
    const text = await files.withPath(storedAs, async (path) =>
      textOf(model, await openAsBlob(path, { type: mime }), name),
    )
    const result: Transcription = { status: 'completed', text }
    await save(result)
    return result
  } catch (error) {
    console.error('A recording was not transcribed:', error)
    await save({ status: 'failed' })
    return { status: 'failed' }
  }
}

/** The file's other metadata may have changed while the model listened. */
const saveTranscription = (database: Database, id: string, result: Transcription) =>
  database
    .updateTable('file')
    .set({ metadataJson: sql`json_set(metadataJson, '$.transcription', json(${JSON.stringify(result)}))` })
    .where('id', '=', id)
    .execute()
