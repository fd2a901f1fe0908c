import type { BetterAuthPlugin } from 'better-auth'
import { APIError, createAuthMiddleware } from 'better-auth/api'

interface Refusal {
  code?: string
  message?: string
}

/** The client shows these messages to people. */
function readableMessage({ code, message }: Refusal): string | undefined {
  // The answer to the first try may have been lost.
  if (code === 'INVALID_TOKEN')
    return 'This reset link has been used or has expired. If you have just set a new password, sign in with it. Otherwise request a new link.'
  // Prefixed with the field, as in "[body.email] Invalid email address".
  return code === 'VALIDATION_ERROR' ? message?.replaceAll(/\[body[^\]]*\] /g, '') : undefined
}

/** Accounts that an administrator has made have none, and their owners try their username. */
const requireAddress = createAuthMiddleware(async ({ body }) => {
  if (typeof body?.email !== 'string' || body.email.includes('@')) return
  const message = 'Enter a mail address. If your account has none, ask the administrator for a new password.'
  throw new APIError('BAD_REQUEST', { message })
})

/** Replaces messages of the library that are written for programmers. */
export const readableRefusals = {
  id: 'readable-refusals',
  hooks: { before: [{ matcher: ({ path }) => path === '/request-password-reset', handler: requireAddress }] },
  async onResponse(response) {
    if (response.status !== 400) return
    const refusal = await response
      .clone()
      .json()
      .catch(() => undefined)
    const message = readableMessage(refusal ?? {})
    if (message) return { response: new Response(JSON.stringify({ ...refusal, message }), response) }
  },
} satisfies BetterAuthPlugin
