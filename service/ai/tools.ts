import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { AiTool, AiToolCatalog, AiToolForm } from '../../src/contracts/ai/tools.ts'
import type { Database } from '../database/openDatabase.ts'

export const builtinTools: readonly AiTool[] = []

export async function toolCatalog(database: Database, ownerId: string): Promise<AiToolCatalog> {
  const hidden = await database
    .selectFrom('hiddenAiTool')
    .select('toolId')
    .where('ownerId', '=', ownerId)
    .execute()
  const custom = await database
    .selectFrom('aiTool')
    .select(['id', 'name', 'description', 'icon', 'prompt'])
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt', 'desc')
    .execute()
  return {
    builtin: builtinTools.filter(({ id }) => !hidden.some(({ toolId }) => toolId === id)),
    custom: custom.map((tool) => ({ ...tool, source: 'custom', action: 'prompt' })),
  }
}

type NewTool = Omit<AiToolForm, 'description'> & { description?: string | null }

export async function createTool(database: Database, ownerId: string, form: NewTool): Promise<AiTool> {
  const tool = { ...form, description: form.description ?? null, id: randomUUID() }
  await database
    .insertInto('aiTool')
    .values({ ...tool, ownerId, createdAt: Date.now() })
    .execute()
  return { ...tool, source: 'custom', action: 'prompt' }
}

export async function deleteTool(database: Database, ownerId: string, id: string) {
  await database.deleteFrom('aiTool').where('ownerId', '=', ownerId).where('id', '=', id).execute()
}

export async function hideTool(database: Database, ownerId: string, toolId: string) {
  await database
    .insertInto('hiddenAiTool')
    .values({ ownerId, toolId })
    .onConflict((conflict) => conflict.doNothing())
    .execute()
}

/** Lets a model write a tool for a purpose. */
export async function generateTool(
  _database: Database,
  _ownerId: string,
  _purpose: string,
): Promise<AiToolForm> {
  throw new TRPCError({ code: 'PRECONDITION_FAILED', message: 'No model is set up.' })
}
