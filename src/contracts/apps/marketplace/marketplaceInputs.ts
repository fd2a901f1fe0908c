import { z } from 'zod'
import { APP_TARGETS } from '../vocabulary.ts'

const appId = z.string().min(3).max(128)
const locale = z.string().min(2).max(64).default('en')
const body = z.string().trim().min(1).max(4000)

const page = {
  cursor: z.string().min(16).max(2048).optional(),
  direction: z.literal('forward').optional(),
  limit: z.int().min(1).max(50).default(20),
}

export const appMarketplaceInputs = {
  list: z.strictObject({
    locale,
    target: z.enum(APP_TARGETS).optional(),
    query: z.string().trim().min(1).max(120).optional(),
    ...page,
  }),
  detail: z.strictObject({ appId, locale }),
  listComments: z.strictObject({ appId, ...page }),
  createComment: z.strictObject({ appId, body }),
  updateComment: z.strictObject({ commentId: z.string().min(1).max(128), body }),
}
