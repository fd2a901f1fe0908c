import type { BetterAuthPlugin, GenericEndpointContext, HookEndpointContext } from 'better-auth'
import { createAuthEndpoint, createAuthMiddleware } from 'better-auth/api'

/** Milliseconds. Authenticators may be one code behind or ahead. */
const codeLife = 90_000

/** Returns the user whose sign-in waits for a code in this browser. */
async function pendingUser(ctx: GenericEndpointContext): Promise<string | null> {
  const cookie = ctx.context.createAuthCookie('two_factor')
  const identifier = await ctx.getSignedCookie(cookie.name, ctx.context.secret)
  const pending = identifier ? await ctx.context.internalAdapter.findVerificationValue(identifier) : null
  return pending && pending.expiresAt > new Date() ? pending.value : null
}

const checksCode = ({ path }: HookEndpointContext) => path === '/two-factor/verify-totp'

/**
 * Keeps a code from completing the sign-in of another account, and from being used again by somebody who has seen it. The
 * code that switches the second factor on may still sign its owner in.
 */
export function pendingSignIn() {
  /** When they end, by user and code. */
  const usedCodes = new Map<string, number>()
  /** The code of each running check, by the headers of its request. */
  const checked = new WeakMap<Headers, string>()
  return {
    id: 'pending-sign-in',
    endpoints: {
      pendingTwoFactorUser: createAuthEndpoint.serverOnly(
        { method: 'GET', requireHeaders: true },
        pendingUser,
      ),
    },
    hooks: {
      before: [
        {
          matcher: checksCode,
          handler: createAuthMiddleware(async (ctx) => {
            for (const [code, end] of usedCodes) if (end < Date.now()) usedCodes.delete(code)
            // The library refuses a request without a code.
            if (!ctx.body?.code) return
            const user = await pendingUser(ctx)
            const code = `${user} ${ctx.body.code}`
            // The library then counts and refuses it as a wrong one.
            if (usedCodes.has(code)) return { context: { body: { ...ctx.body, code: '' } } }
            if (!user || !ctx.headers) return
            // Already now: the same code can come several times at once.
            usedCodes.set(code, Date.now() + codeLife)
            checked.set(ctx.headers, code)
          }),
        },
      ],
      after: [
        {
          matcher: checksCode,
          handler: createAuthMiddleware(async ({ context, headers }) => {
            const code = headers && checked.get(headers)
            if (code && !context.newSession) usedCodes.delete(code)
          }),
        },
      ],
    },
  } satisfies BetterAuthPlugin
}
