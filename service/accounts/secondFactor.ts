import type { HookEndpointContext } from 'better-auth'
import { createAuthMiddleware } from 'better-auth/api'
import { twoFactor } from 'better-auth/plugins'

/** Back from a provider, or from a mail with a link. */
const isOpenedByBrowser = ({ path }: HookEndpointContext) =>
  path === '/verify-email' || (path?.startsWith('/callback/') ?? false)

const waitsForCode = (answer: unknown) =>
  typeof answer === 'object' && answer !== null && 'twoFactorRedirect' in answer

/**
 * The codes of people's phones. By itself the library asks for one after a password alone, but people switch them on for
 * every sign-in. Where the browser comes from elsewhere, `page` asks for the code.
 */
export function secondFactor(page: string) {
  // Who signs in through a provider alone has no password to confirm the change with.
  const plugin = twoFactor({ issuer: 'Quenzo', allowPasswordless: true })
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
  return { ...plugin, hooks: { after: [...askForCode, showPage] } }
}
