import { z } from 'zod'
import { composed } from '../composed.ts'
import { byId, tagPath } from '../sharedInputs.ts'

const tagName = z.string().overwrite(composed).min(1).max(255)

export const tagInputs = {
  rename: z.object({
    id: z.string(),
    newName: tagName.refine((name) => !name.includes('/'), "name cannot contain '/'"),
  }),
  delete: byId,
  setIcon: z.object({ id: z.string(), icon: z.string().max(100).nullable() }),
  /** With the model that was chosen in the assistant. */
  suggestEmoji: z.object({ name: tagName, modelId: z.string().optional() }),
  reorder: z.object({ ids: z.array(z.string()).min(1).max(100_000) }),

  setNoteTags: z.object({ noteId: z.string(), tagPaths: z.array(tagPath) }),
  setNoteTag: z.object({ noteId: z.string(), fromPath: tagPath.optional(), toPath: tagPath }),
  move: z.object({ id: z.string(), newParentPath: tagPath.or(z.literal('')) }),
}
