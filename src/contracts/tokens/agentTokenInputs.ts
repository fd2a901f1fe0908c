import { z } from 'zod'
import { byId, isoTime } from '../sharedInputs.ts'
import { tokenScopes } from './agentToken.ts'

const scopes = z.array(z.enum(tokenScopes)).min(1, 'at least one scope is required')

export const agentTokenInputs = {
  create: z.object({
    name: z.string().max(255).optional(),
    scopes,
    project: z.string().min(1).max(255).optional(),
    expiresAt: isoTime.optional(),
  }),
  update: z.object({
    id: z.string(),
    name: z.string().min(1, 'name is required').max(255),
    scopes,
    expiresAt: isoTime.nullable(),
  }),
  delete: byId,
}
