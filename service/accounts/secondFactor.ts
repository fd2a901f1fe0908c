import { randomInt } from 'node:crypto'
import type { HookEndpointContext } from 'better-auth'
import { createAuthMiddleware } from 'better-auth/api'
import { twoFactor } from 'better-auth/plugins'
import { nowhere } from '../../src/contracts/accounts/mailAddress.ts'

/** A redirect from a provider, or a link from a mail. */
const isOpenedByBrowser = ({ path }: HookEndpointContext) =>
  path === '/verify-email' || (path?.startsWith('/callback/') ?? false)

const waitsForCode = (answer: unknown) =>
  typeof answer === 'object' && answer !== null && 'twoFactorRedirect' in answer

/** Without l, i, 1, o and 0: people copy the codes from paper, and five wrong ones end the sign-in. */
const clearLetters = 'abcdefghjkmnpqrstuvwxyz23456789'

const backupCode = () =>
  Array.from({ length: 10 }, () => clearLetters[randomInt(clearLetters.length)])
    .join('')
    .replace(/^.{5}/, '$&-')

/** Authenticator apps show the account's address. That of an account without one would frighten its owner. */
const nameInAuthenticator = {
  matcher: ({ path }: HookEndpointContext) => path === '/two-factor/enable',
  handler: createAuthMiddleware(async (context) => {
    const { returned } = context.context
    if (typeof returned !== 'object' || returned === null || !('totpURI' in returned)) return
    return { ...returned, totpURI: String(returned.totpURI).replace(encodeURIComponent(nowhere), '') }
  }),
}

/**
 * Two-factor sign-in. By default, the library asks for a code after a password only; this asks after every sign-in.
 * When the browser is redirected here, `page` asks for the code.
 */
export function secondFactor(page: string) {
  // Users who only sign in through a provider have no password to confirm with.
  const plugin = twoFactor({
    issuer: 'Quenzo',
    allowPasswordless: true,
    backupCodeOptions: { customBackupCodesGenerate: () => Array.from({ length: 10 }, backupCode) },
  })
  const askForCode = plugin.hooks.after.map((hook) => ({
    ...hook,
    matcher: (context: HookEndpointContext) =>
      hook.matcher(context) || isOpenedByBrowser(context) || context.path === '/sign-in/social',
  }))
  const showPage = {
    matcher: isOpenedByBrowser,
    handler: createAuthMiddleware(async (context) => {
      const { returned, responseHeaders } = context.context
      if (!waitsForCode(returned)) return
      const redirect = responseHeaders?.get('location') ?? '/'
      throw context.redirect(`${page}?${new URLSearchParams({ requiresTwoFactor: 'true', redirect })}`)
    }),
  }
  return { ...plugin, hooks: { after: [...askForCode, showPage, nameInAuthenticator] } }
}
