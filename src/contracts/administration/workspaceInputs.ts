import { z } from 'zod'
import { isReadableName, longestName, unreadableName } from '../accounts/username.ts'
import { byId } from '../sharedInputs.ts'

export const workspaceInputs = {
  saveUser: z.object({
    /** Absent for a new account. */
    id: z.string().optional(),
    name: z.string().trim().toLowerCase(),
    nickname: z
      .string()
      .trim()
      .max(longestName, `A name has at most ${longestName} characters.`)
      .refine((name) => name === '' || isReadableName(name), unreadableName),
    /** Absent or empty to keep it. */
    email: z
      .union([z.literal(''), z.email({ error: 'This is no mail address.' })])
      .transform((address) => address.toLowerCase())
      .optional(),
    /** Empty to keep the old one. */
    password: z.string(),
  }),
  deleteUser: byId,
  testProxy: z.object({ url: z.url({ protocol: /^https?$/, error: 'This is no web address.' }) }),
}
