import type { BetterAuthPlugin } from 'better-auth'

interface Refusal {
  code?: string
  message?: string
}

/** The client shows these messages to people. */
function readableMessage({ code, message }: Refusal): string | undefined {
  if (code === 'INVALID_TOKEN') return 'This reset link is invalid or has expired. Request a new one.'
  // Prefixed with the field, as in "[body.email] Invalid email address".
  return code === 'VALIDATION_ERROR' ? message?.replaceAll(/\[body[^\]]*\] /g, '') : undefined
}

/** Replaces messages of the library that are written for programmers. */
export const readableRefusals = {
  id: 'readable-refusals',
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
