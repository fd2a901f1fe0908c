import type { BetterAuthPlugin } from 'better-auth'

/**
 * The client shows validation errors. The library prefixes them with the field, as in "[body.email] Invalid email
 * address".
 */
export const readableRefusals = {
  id: 'readable-refusals',
  async onResponse(response) {
    if (response.status !== 400) return
    const refusal = await response
      .clone()
      .json()
      .catch(() => undefined)
    if (refusal?.code !== 'VALIDATION_ERROR') return
    const message = String(refusal.message).replaceAll(/\[body[^\]]*\] /g, '')
    return { response: new Response(JSON.stringify({ ...refusal, message }), response) }
  },
} satisfies BetterAuthPlugin
