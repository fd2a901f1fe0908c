import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { findModelFor, type ModelSettings } from '../models/findModels.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { readSearchProviders } from '../search/searchProviders.ts'
import { webSearchTool } from '../search/searchWeb.ts'
import type { ChatTool } from './ChatTool.ts'
import { drawingTool } from './drawingTool.ts'
import { noteTools } from './noteTools.ts'

interface Owner {
  database: Database
  files: FileStore
  settings: ModelSettings
  ownerId: string
}

interface Wishes {
  readsNotes?: boolean
  /** Pictures can be shown with the answer. */
  draws?: boolean
  searchesWeb?: boolean
  today?: string
}

/** The tools that a model may use for a request: those that it can call, and that the user has set up. */
export async function requestTools(
  { database, files, settings, ownerId }: Owner,
  model: ModelServer,
  { readsNotes = false, draws = false, searchesWeb = false, today }: Wishes,
): Promise<ChatTool[]> {
  if (!model.capabilities.tools) return []
  const tools = readsNotes ? noteTools(database, ownerId, settings) : []
  const painter = draws && (await findModelFor(database, ownerId, 'imageGeneration', settings))
  if (painter) tools.push(drawingTool({ database, files, ownerId }, painter))
  // People may switch it off for a model.
  const mayBrowse = searchesWeb && model.capabilities.webSearch !== false
  if (mayBrowse && (await canSearchWeb(database, ownerId)))
    tools.push(webSearchTool(database, ownerId, today))
  return tools
}

export const canSearchWeb = async (database: Database, ownerId: string) =>
  (await readSearchProviders(database, ownerId)).providers.length > 0
