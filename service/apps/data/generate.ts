import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import { askModel } from '../../ai/models/askModel.ts'
import { findChatModel, type ModelSettings } from '../../ai/models/findModels.ts'
import type { ModelMessage } from '../../ai/models/ModelMessage.ts'
import { CutOff } from '../../ai/models/ModelServer.ts'
import { readCompletion } from '../../ai/models/readCompletion.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'

export async function aiAvailability(database: Database, app: RunningApp, settings: ModelSettings) {
  const model = app.capabilities.has('ai:generate') && (await findChatModel(database, app.ownerId, settings))
  return { feature: 'chat', available: Boolean(model) }
}

interface Question {
  input: z.output<typeof appDataInputs.generate>
  settings: ModelSettings
  signal: AbortSignal
}

/** Answers an App with the model that its user talks to, piece by piece. */
export async function* generate(
  database: Database,
  { ownerId }: RunningApp,
  { input: { prompt, system, maxOutputTokens }, settings, signal }: Question,
): AsyncGenerator<string> {
  const model = await findChatModel(database, ownerId, settings)
  if (!model) throw new DataRefusal(503, 'AI_UNAVAILABLE')
  const messages: ModelMessage[] = [
    ...(system ? [{ role: 'system' as const, content: system }] : []),
    { role: 'user', content: prompt },
  ]
  const answer = await askModel(model, { messages, maxTokens: maxOutputTokens, signal })
  try {
    for await (const event of readCompletion(model, answer)) {
      if (event.type === 'text') yield event.text
    }
  } catch (error) {
    // The App itself has asked for no more.
    const isWanted = maxOutputTokens && error instanceof CutOff && error.reason === 'length'
    if (!isWanted) throw error
  }
}
