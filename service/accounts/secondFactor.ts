import type { HookEndpointContext } from 'better-auth'
import { createAuthMiddleware } from 'better-auth/api'
import { twoFactor } from 'better-auth/plugins'

const isBackFromProvider = ({ path }: HookEndpointContext) => path?.startsWith('/callback/') ?? false

const waitsForCode = (answer: unknown) =>
  typeof answer === 'object' && answer !== null && 'twoFactorRedirect' in answer

/**
 * The codes of people's phones. By itself the library asks for one after a password alone, but people switch them on for
 * every sign-in. Back from a provider, `page` asks for the code.
 */
export function secondFactor(page: string) {
  const plugin = twoFactor({ issuer: 'Quenzo' })
  const askForCode = plugin.hooks.after.map((hook) => ({
    ...hook,
    matcher: (context: HookEndpointContext) =>
      hook.matcher(context) || isBackFromProvider(context) || context.path === '/sign-in/social',
  }))
  const showPage = {
    matcher: isBackFromProvider,
    handler: createAuthMiddleware(async (context) => {
      if (waitsForCode(context.context.returned)) throw context.redirect(`${page}?requiresTwoFactor=true`)
    }),
  }
  return { ...plugin, hooks: { after: [...askForCode, showPage] } }
}
