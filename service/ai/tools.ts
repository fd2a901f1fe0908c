import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { aiRecipeInputs } from '../../src/contracts/ai/aiInputs.ts'
import type { AiTool, AiToolCatalog, AiToolForm } from '../../src/contracts/ai/tools.ts'
import type { Database } from '../database/openDatabase.ts'
import { askChatModel } from './models/askChatModel.ts'
import type { Owner } from './models/findModels.ts'
import type { ModelMessage } from './models/ModelMessage.ts'

/** Their names and descriptions are translated by the client, by their ids. */
const builtinTools = [
  {
    id: 'summarize',
    action: 'prompt',
    name: 'Summarize',
    description: 'The main points, shortest first',
    icon: 'analysis',
    prompt:
      'Summarize what the user gives you. Begin with one sentence that says it all, then at most five points. Keep names, numbers and dates exact, and add nothing.',
  },
  {
    id: 'improve-writing',
    action: 'prompt',
    name: 'Improve writing',
    description: 'Clearer words, same meaning',
    icon: 'sparkles',
    prompt:
      "Rewrite the user's text so that it reads clearly and naturally. Keep its meaning, its language, its tone and its Markdown. Answer with the new text alone, then, after a rule, name the most important changes in at most three short points.",
  },
  {
    id: 'translate',
    action: 'prompt',
    name: 'Translate',
    description: 'Between Chinese and English, or into a language that you name',
    icon: 'connections',
    prompt:
      'Translate the text of the user into the language that they name. If they name none, translate Chinese into English and everything else into Chinese. Keep the Markdown. Answer with the translation alone.',
  },
  {
    id: 'plan',
    action: 'prompt',
    name: 'Make a plan',
    description: 'Steps as a list of tasks',
    icon: 'checklist',
    prompt:
      'Turn what the user wants into a plan: a Markdown task list ("- [ ] …") of small steps in their order, each beginning with a verb. Group them under short headings if there are more than eight. Name first what is still unknown, if it changes the plan.',
  },
  {
    id: 'draw',
    action: 'imageGeneration',
    name: 'Draw a picture',
    description: 'From a description in words',
    icon: 'image',
    prompt:
      'Draw what the user describes with the tool image_generate. Write a detailed prompt: subject, surroundings, light, style and composition. Then describe the picture in one sentence.',
  },
] as const satisfies readonly Omit<AiTool, 'source'>[]

/** The tool that a question names, or undefined if it is gone. */
export async function findTool(database: Database, ownerId: string, id: string): Promise<AiTool | undefined> {
  const { builtin, custom } = await toolCatalog(database, ownerId)
  return [...builtin, ...custom].find((tool) => tool.id === id)
}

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
    builtin: builtinTools
      .filter(({ id }) => !hidden.some(({ toolId }) => toolId === id))
      .map((tool) => ({ ...tool, source: 'builtin' })),
    custom: custom.map((tool) => ({ ...tool, source: 'custom', action: 'prompt' })),
  }
}

type NewTool = Omit<AiToolForm, 'description'> & { id?: string; description?: string | null }

/** Sent again after a lost answer, it is there once, with its last words. */
export async function createTool(
  database: Database,
  ownerId: string,
  { id = randomUUID(), ...form }: NewTool,
): Promise<AiTool> {
  const tool = { ...form, description: form.description ?? null }
  await database
    .insertInto('aiTool')
    .values({ ...tool, id, ownerId, createdAt: Date.now() })
    .onConflict((conflict) => conflict.column('id').doUpdateSet(tool).where('aiTool.ownerId', '=', ownerId))
    .returning('id')
    .executeTakeFirstOrThrow(() => new TRPCError({ code: 'NOT_FOUND', message: 'This tool does not exist.' }))
  return { ...tool, id, source: 'custom', action: 'prompt' }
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

export async function showTool(database: Database, ownerId: string, toolId: string) {
  await database
    .deleteFrom('hiddenAiTool')
    .where('ownerId', '=', ownerId)
    .where('toolId', '=', toolId)
    .execute()
}

const toolPrompt = `Write a reusable instruction for an AI assistant that does what the user describes.
Answer with JSON alone: {"name": at most 30 characters, "description": at most 80 characters, "icon": one of calendar, analysis, organize, checklist, connections, sparkles, "prompt": the instruction, in detail}. Use the language of the user.`

/** Lets a model write a tool for a purpose. */
export async function generateTool(owner: Owner, purpose: string, modelId?: string): Promise<AiToolForm> {
  const messages: ModelMessage[] = [
    { role: 'system', content: toolPrompt },
    { role: 'user', content: purpose },
  ]
  const answer = await askChatModel(owner, messages, modelId)
  return toolIn(answer, purpose)
}

/** Models wrap their JSON in other words. One that writes none has still written an instruction. */
function toolIn(answer: string, purpose: string): AiToolForm {
  const name = purpose.replace(/\s+/g, ' ').trim().slice(0, 30)
  const fallback = { name, description: '', icon: 'sparkles', prompt: answer.slice(0, 12_000) || purpose }
  try {
    const { name, description, icon, prompt } = JSON.parse(
      answer.slice(answer.indexOf('{'), answer.lastIndexOf('}') + 1),
    )
    const form = aiRecipeInputs.create.parse({ name, description, icon, prompt })
    return { ...form, description: form.description ?? '' }
  } catch {
    return fallback
  }
}
