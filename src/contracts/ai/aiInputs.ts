import { z } from 'zod'
import { byId, newId } from '../sharedInputs.ts'
import { aiCapabilities, aiFeatures } from './models.ts'
import { searchProviderCatalog, searchResultLimits } from './webSearch.ts'
import { writingTypes } from './writing.ts'

const baseURL = z.union([z.url(), z.literal('')]).optional()
const connectionName = z.string().trim().min(1).max(80)
const capabilities = z.partialRecord(z.enum(aiCapabilities), z.boolean())

export const aiKeyInputs = {
  upsert: z.object({
    id: z.string().optional(),
    name: connectionName.optional(),
    provider: z.string().min(1),
    key: z.string().min(1, 'key is required'),
    baseURL,
  }),
  update: z.object({
    id: z.string().min(1),
    name: connectionName.optional(),
    key: z.string().min(1).optional(),
    baseURL,
    enabled: z.boolean().optional(),
  }),
  delete: z
    .object({ id: z.string().optional(), provider: z.string().min(1).optional() })
    .refine(({ id, provider }) => id || provider, 'id is required'),
  upsertModel: z.object({
    id: z.string().optional(),
    connectionId: z.string().min(1),
    modelKey: z.string().trim().min(1).max(240),
    name: z.string().trim().min(1).max(160),
    capabilities,
    enabled: z.boolean().optional(),
  }),
  discoverModels: z.object({ connectionId: z.string().min(1) }),
  deleteModel: z.object({ id: z.string().min(1) }),
  setDiscoveredModel: z.object({
    feature: z.enum(aiFeatures),
    connectionId: z.string().min(1),
    modelKey: z.string().trim().min(1).max(240),
    name: z.string().trim().min(1).max(160),
    capabilities,
  }),
  startOAuth: z.object({
    provider: z.literal('openrouter'),
    callbackUrl: z.url(),
    codeChallenge: z.string().regex(/^[\w-]{43}$/),
  }),
  completeOAuth: z.object({
    provider: z.literal('openrouter'),
    code: z.string().min(1).max(4096),
    codeVerifier: z.string().regex(/^[\w-]{43,128}$/),
  }),
  setBinding: z.object({ feature: z.enum(aiFeatures), modelId: z.string().min(1).nullable() }),
}

export const searchProviderInputs = {
  upsert: z.object({
    id: z.string().min(1).optional(),
    provider: z.enum(searchProviderCatalog.map(({ id }) => id)),
    name: connectionName.optional(),
    apiKey: z.string().trim().min(1).max(1000).optional(),
    makeActive: z.boolean(),
  }),
  select: byId,
  delete: byId,
  setAutoRotate: z.object({ autoRotate: z.boolean() }),
  setMaxResults: z.object({
    maxResults: z.number().int().min(searchResultLimits.min).max(searchResultLimits.max),
  }),
}

/** The model that was chosen in the assistant. Without one, the service's default is asked. */
const modelId = z.string().optional()

const recipe = z.object({
  name: z.string().trim().min(1).max(80),
  description: z.string().trim().max(500).nullish(),
  icon: z
    .string()
    .trim()
    .regex(/^[a-z\d-]{1,64}$/i, 'invalid icon identifier'),
  prompt: z.string().trim().min(1).max(12_000),
  author: z.string().trim().min(1).max(80).nullish(),
})

const recipeId = z.object({ id: z.string().trim().min(1).max(80) })

export const aiRecipeInputs = {
  create: recipe.omit({ author: true }).extend({ id: newId }),
  get: recipeId.extend({ source: z.enum(['builtin', 'custom']) }),
  generate: z.object({ purpose: z.string().trim().min(1).max(2000), modelId }),
  delete: recipeId,
  dismissBuiltin: recipeId,
  restoreBuiltin: recipeId,
}

const note = z.string().max(10_000_000)

export const aiInputs = {
  writing: z.object({ question: z.string().max(20_000), type: z.enum(writingTypes), content: note, modelId }),
  autoTag: z.object({ content: note, modelId }),
  autoEmoji: z.object({ content: z.string().min(1).max(255), modelId }),
}

const title = z.string().trim().min(1).max(200)
const ids = z.array(z.string()).min(1).max(1000)

/** As many as a request may carry. */
export const questionIds = z.array(z.string().max(200)).max(20_000)

export const conversationInputs = {
  /** With the version that the page has. */
  get: byId.extend({ known: z.string().optional() }),
  /** With the model that has answered. */
  followups: byId.extend({ modelId: z.string().optional() }),
  persistPartial: z.object({
    id: z.string(),
    cloudTurnId: z.string(),
    content: z.string().max(5_000_000).optional(),
  }),
  replaceQuestions: z.object({ questionId: z.string(), replaces: questionIds }),
  settleEdit: z.object({ questionId: z.string() }),
  publicDetail: z.object({ shareId: z.string().min(1) }),
  rename: z.object({ id: z.string(), title }),
  delete: byId,
  deleteMany: z.object({ ids }),
  restore: z.object({ ids }),
  moveToGroup: z.object({ ids, groupId: z.string().nullable() }),
  /** A link that is there already shows what was said since only if it is renewed. */
  setShare: z.object({ id: z.string(), shared: z.boolean(), isRenewed: z.boolean().optional() }),
  setPinned: z.object({ id: z.string(), pinned: z.boolean() }),
  // All that the user has.
  reorder: z.object({ ids: z.array(z.string()).min(1).max(100_000) }),
  createGroup: z.object({ id: newId, name: z.string().trim().min(1).max(80) }),
}
