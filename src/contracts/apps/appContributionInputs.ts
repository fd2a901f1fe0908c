import { z } from 'zod'
import { APP_TARGETS, CAPABILITIES, CONTRIBUTION_SURFACES } from './vocabulary.ts'

const place = { target: z.enum(APP_TARGETS), surface: z.enum(CONTRIBUTION_SURFACES) }

const key = z.string().regex(/^[\w.:-]{3,260}$/)

const keys = z
  .array(key)
  .max(256)
  .refine((list) => new Set(list).size === list.length, 'an entry cannot stand in two places')

const id = z.string().min(1).max(128)
const typeKey = z
  .string()
  .regex(/^[a-z][a-z\d]*(?:[.-][a-z\d]+)*$/)
  .max(96)

const document = {
  documentId: id,
  source: z.enum(['NOTE', 'APP_ENTITY']),
  sourceId: id,
  typeKey: typeKey.nullish(),
}

/** What the user was looking at when they chose an App's entry. */
const context = z.discriminatedUnion('surface', [
  z.strictObject({ surface: z.enum(['sidebar', 'settings', 'sync/action', 'ai/tool', 'app/toolbar']) }),
  z.strictObject({ surface: z.enum(['note/context-menu', 'note/card']), noteId: id }),
  z.strictObject({
    surface: z.literal('editor/toolbar'),
    editorId: id,
    noteId: id.optional(),
    selectionToken: id.optional(),
  }),
  z.strictObject({
    surface: z.literal('editor/block'),
    editorId: id,
    blockId: id,
    noteId: id.optional(),
  }),
  z.strictObject({ surface: z.literal('app/card'), entityId: id, typeKey }),
  z.strictObject({ surface: z.enum(['search/result-action', 'search/result']), ...document }),
  z.strictObject({ surface: z.literal('browser/context-menu'), tabToken: id }),
])

export const appContributionInputs = {
  list: z.object(place),
  preference: z.object(place),
  setPreference: z.object({ ...place, order: keys, collapsed: keys }),
  prepare: z.object({
    target: place.target,
    // A client without such an entry asks for none.
    key: z.string().max(260).regex(/./, 'This App is not installed.'),
    context,
  }),
}

const targetConsents = z
  .array(
    z.strictObject({
      target: z.enum(APP_TARGETS),
      optionalCapabilities: z.array(z.enum(CAPABILITIES)).max(64),
      networkDomains: z.array(z.string().max(253)).max(64),
    }),
  )
  .max(APP_TARGETS.length)
const installation = { installationId: id }

export const appInstallationInputs = {
  summaries: z.object({ appIds: z.array(z.string().max(128)).max(1000) }),
  usage: z.object(installation),
  install: z.object({ releaseId: id, targetConsents }),
  setEnabled: z.object({ ...installation, enabled: z.boolean() }),
  stageUpgrade: z.object({ ...installation, releaseId: id }),
  confirmUpgrade: z.object({
    ...installation,
    targetConsents,
    /** The release that the user has read about, as another window may have staged a newer one. */
    releaseId: id.optional(),
  }),
  uninstall: z.object({ ...installation, mode: z.enum(['retain', 'delete', 'export-delete']) }),
  purgeData: z.object(installation),
  trash: z.object({
    cursor: z.string().max(512).optional(),
    direction: z.enum(['forward', 'backward']).optional(),
    limit: z.number().int().min(1).max(100).default(20),
  }),
  restoreEntity: z.object({ ...installation, entityId: id, baseVersion: z.number().int().min(0) }),
  reportRuntimeFailure: z.object({
    installationId: id,
    /** The code of the fault. */
    reason: z.string().regex(/^[\w:.-]{1,64}$/),
  }),
}
