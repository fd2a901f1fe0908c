import { TRPCError } from '@trpc/server'
import type { BetterAuthOptions } from 'better-auth'
import { type GenericOAuthConfig, yandex } from 'better-auth/plugins'
import { z } from 'zod'
import { knownProviders, type SignInProvider } from '../../src/contracts/accounts/signInScreen.ts'
import type { Database } from '../database/openDatabase.ts'
import { type Endpoints, findEndpoints, parseEndpoints, readDiscovered } from './endpoints.ts'
import { readWorkspaceSettings } from './workspaceSettings.ts'

const text = z.string().trim().catch('')

/** The form validates nothing, so members may be empty or missing. */
const entry = z.object({
  id: text,
  name: text,
  icon: text,
  wellKnown: text,
  scope: text,
  authorizationUrl: text,
  tokenUrl: text,
  userinfoUrl: text,
  clientId: text,
  clientSecret: text,
})

type Entry = z.infer<typeof entry>

async function readEntries(database: Database): Promise<Entry[]> {
  const { oauth2Providers } = await readWorkspaceSettings(database, ['oauth2Providers'])
  return entriesIn(oauth2Providers)
}

const entriesIn = (stored: unknown): Entry[] =>
  Array.isArray(stored) ? stored.flatMap((provider) => entry.safeParse(provider).data ?? []) : []

/** A provider with complete settings. */
interface UsableProvider extends SignInProvider {
  clientId: string
  clientSecret: string
  scopes: string[]
  /** Absent for services that the accounts library supports. */
  endpoints?: Endpoints
}

/** The id is part of the callback URL. Passwords are stored under "credential". */
const isFreeId = (id: string) => /^[\w-]+$/.test(id) && id !== 'credential'

/**
 * Refuses new entries that would never reach the sign-in screen. Others may still be empty. Returns the endpoints found by
 * discovery, which are to be stored with the providers: the next time, one of them may not respond.
 */
export async function checkNewProviders(database: Database, providers: unknown) {
  const stored = await readEntries(database)
  const entries = entriesIn(providers)
  const addresses = entries.flatMap(({ wellKnown }) => wellKnown || [])
  const discovered = await findEndpoints(database, addresses)
  const checked = ['id', 'wellKnown', 'authorizationUrl', 'tokenUrl', 'userinfoUrl'] as const
  for (const provider of entries) {
    const isSameId = ({ id }: Entry) => id !== '' && id === provider.id
    if (entries.filter(isSameId).length > Math.max(1, stored.filter(isSameId).length)) {
      const message = `There is a provider with the ID "${provider.id}" already. Edit that one, or delete it first.`
      throw new TRPCError({ code: 'BAD_REQUEST', message })
    }
    if (stored.some((known) => checked.every((name) => known[name] === provider[name]))) continue
    const { id, wellKnown, authorizationUrl, tokenUrl, userinfoUrl } = provider
    if (id && !isFreeId(id)) {
      const message = `"${id}" can't be the ID of a provider: use letters, digits, "-" and "_".`
      throw new TRPCError({ code: 'BAD_REQUEST', message })
    }
    if (wellKnown && !discovered.has(wellKnown)) {
      const message = `${wellKnown} does not answer with the addresses of a sign-in provider.`
      throw new TRPCError({ code: 'BAD_REQUEST', message })
    }
    const isFilled = !wellKnown && authorizationUrl && tokenUrl && userinfoUrl
    if (isFilled && !parseEndpoints(provider)) {
      const message = 'Each address of a provider must begin with "https://" or "http://".'
      throw new TRPCError({ code: 'BAD_REQUEST', message })
    }
  }
  return discovered
}

/** Valid entries with unique ids. */
function usableProviders(
  entries: readonly Entry[],
  discovered: ReadonlyMap<string, Endpoints>,
): UsableProvider[] {
  const usable = new Map<string, UsableProvider>()
  for (const { id, name, icon, wellKnown, scope, clientId, clientSecret, ...addresses } of entries) {
    const endpoints = wellKnown ? discovered.get(wellKnown) : parseEndpoints(addresses)
    const isUsable = isFreeId(id) && clientId && (endpoints || (clientSecret && knownProviders.includes(id)))
    if (!isUsable || usable.has(id)) continue
    // The form has no scope field for providers with discovery.
    const scopes = wellKnown ? ['openid', 'email', 'profile'] : scope.split(/\s+/).filter(Boolean)
    usable.set(id, { id, name: name || id, icon, clientId, clientSecret, scopes, endpoints })
  }
  return [...usable.values()]
}

export const readUsableProviders = async (database: Database) =>
  usableProviders(await readEntries(database), await readDiscovered(database))

const toGeneric = (provider: UsableProvider, endpoints: Endpoints): GenericOAuthConfig => ({
  providerId: provider.id,
  name: provider.name,
  clientId: provider.clientId,
  clientSecret: provider.clientSecret || undefined,
  authorizationUrl: endpoints.authorizationUrl,
  tokenUrl: endpoints.tokenUrl,
  userInfoUrl: endpoints.userinfoUrl,
  scopes: provider.scopes.length > 0 ? provider.scopes : ['email', 'profile'],
  accountSubject: ({ profile }) => profile.sub ?? profile.id ?? '',
})

/** The providers in the library's format: built-in ones and generic OAuth. */
export function libraryProviders(providers: readonly UsableProvider[]) {
  const generic: GenericOAuthConfig[] = []
  const social: NonNullable<BetterAuthOptions['socialProviders']> = {}
  for (const provider of providers) {
    const { id, clientId, clientSecret, endpoints } = provider
    const scopes = provider.scopes.length > 0 ? provider.scopes : undefined
    if (endpoints) generic.push(toGeneric(provider, endpoints))
    else if (id === 'yandex') generic.push(yandex({ clientId, clientSecret, scopes }))
    else Object.assign(social, { [id]: { clientId, clientSecret, scope: scopes } })
  }
  return { generic, social }
}
