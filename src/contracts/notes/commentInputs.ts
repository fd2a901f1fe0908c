import { z } from 'zod'
import { byId, freeName, newId, shortValue } from '../sharedInputs.ts'
import { longestQuote } from './comment.ts'

/** NOTE is a thread on the whole note, INLINE one that is anchored in its text. */
const scope = z.enum(['NOTE', 'INLINE'])

const message = {
  content: z.string().trim().min(1).max(50_000),
  contentRich: shortValue('A comment with its styles', 1_000_000).optional(),
}

export const commentInputs = {
  list: z.object({
    noteId: z.string(),
    scope: scope.optional(),
    includeResolved: z.boolean().default(false),
  }),

  createThread: z
    .object({
      /** Of the first message. */
      id: newId,
      noteId: z.string(),
      scope,
      anchorId: z.string().min(1).max(255).optional(),
      anchorText: z.string().max(longestQuote).optional(),
      anchor: shortValue('The place of a comment', 100_000).pipe(z.record(freeName, z.unknown())).optional(),
      ...message,
    })
    .refine((thread) => thread.scope !== 'INLINE' || thread.anchorId !== undefined, {
      message: 'inline comments require an anchorId',
      path: ['anchorId'],
    })
    .refine((thread) => thread.scope !== 'NOTE' || thread.anchorId === undefined, {
      message: 'note comments cannot have an anchorId',
      path: ['anchorId'],
    }),

  createMessage: z.object({ id: newId, threadId: z.string(), parentId: z.string().optional(), ...message }),
  updateMessage: z.object({ id: z.string(), ...message }),
  deleteMessage: byId,
  deleteThread: byId,
  resolveThread: z.object({ id: z.string(), resolved: z.boolean().default(true) }),
}
