import type { BetterAuthPlugin, HookEndpointContext } from 'better-auth'
import { APIError, createAuthMiddleware } from 'better-auth/api'
import { z } from 'zod'
import { accountInputs } from '../../src/contracts/accounts/accountInputs.ts'
import { longestName } from '../../src/contracts/accounts/username.ts'

const profile = accountInputs.updateProfile
  .extend({
    image: z.string().max(2000, 'The address of this picture is too long.').nullable(),
    displayUsername: z.string().max(longestName),
  })
  .partial()

/** The library has no limits, and names are loaded with each comment. */
export const profileLimits = {
  id: 'profile-limits',
  hooks: {
    before: [
      {
        matcher: ({ path }: HookEndpointContext) => path === '/sign-up/email' || path === '/update-user',
        handler: createAuthMiddleware(async ({ body }) => {
          const { error } = profile.safeParse(body)
          if (error) throw new APIError('BAD_REQUEST', { message: error.issues[0]?.message })
        }),
      },
    ],
  },
} satisfies BetterAuthPlugin
