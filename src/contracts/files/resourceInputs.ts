import { z } from 'zod'
import { composed } from '../composed.ts'
import { byId, byLink, joinedPath, linkSettings, newId, tagPath } from '../sharedInputs.ts'

const ids = z.array(z.string()).min(1).max(200)
const name = z.string().trim().overwrite(composed)

export const attachmentInputs = {
  list: z.object({
    cursor: z.string().optional(),
    limit: z.number().int().min(1).max(100).default(30),
    folderId: z.string().nullish(),
    filter: z.enum(['all', 'unfiled', 'with-note']).optional(),
    trashed: z.boolean().optional(),
    query: name.max(200).optional(),
    /** For the order of names in a folder. */
    language: z.string().max(35).optional(),
  }),
  get: byId,
  rename: z.object({ id: z.string(), name: name.min(1).max(255) }),
  duplicate: z.object({ ids: ids.max(50) }),
  move: z.object({ ids, folderId: z.string().nullable() }),
  delete: z.object({ id: z.string(), alsoDeleteNotes: z.boolean().optional() }),
  deleteMany: z.object({ ids, alsoDeleteNotes: z.boolean().optional() }),
  restore: z.object({ ids, isUndo: z.boolean().optional() }),
  purge: z.object({ ids }),
  uploads: z.object({ folderId: z.string().nullable() }),
}

const folderName = name
  .min(1)
  .max(120)
  .refine((name) => !name.includes('/'), "name cannot contain '/'")

/** The empty path is the root. */
const parentPath = tagPath.or(z.literal(''))

export const resourceFolderInputs = {
  create: z.object({ id: newId, name: folderName, parentPath }),
  rename: z.object({ id: z.string(), name: folderName }),
  move: z.object({ id: z.string(), newParentPath: parentPath }),
  delete: byId,
  restore: z.object({ paths: z.array(joinedPath).min(1) }),
}

export const resourceShareInputs = { detail: byId, share: z.object(linkSettings), publicDetail: byLink }
