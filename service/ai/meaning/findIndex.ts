import type { Database } from '../../database/openDatabase.ts'
import { findModelFor, type Owner } from '../models/findModels.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { readSearchSettings } from './searchSettings.ts'

/** A user's notes as vectors of the model that they have chosen. */
export interface NoteIndex {
  database: Database
  userId: string
  model: ModelServer
  /** Names the model in stored rows, as vectors of different models can't be compared. */
  modelName: string
  /** How many pieces of notes it holds at most. */
  limit: number
}

const pieceLimit = 20_000

/** Undefined while no model is chosen or the user has switched it off: nothing may then be sent anywhere. */
export async function findIndex({ database, settings, userId }: Owner): Promise<NoteIndex | undefined> {
  const { isOn } = await readSearchSettings(database, userId)
  const model = isOn ? await findModelFor(database, userId, 'embedding', settings) : undefined
  if (!model) return undefined
  return { database, userId, model, modelName: `${model.baseURL} ${model.modelKey}`, limit: pieceLimit }
}
