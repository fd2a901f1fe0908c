import { z } from 'zod'
import type { Database } from '../database/openDatabase.ts'
import { fetchTyped } from '../http/outgoingProxy.ts'
import { readSealed, writeSealed } from './workspaceSettings.ts'

const webAddress = z.url({ protocol: /^https?$/ })

const endpoints = z.object({ authorizationUrl: webAddress, tokenUrl: webAddress, userinfoUrl: webAddress })

/** A provider's OAuth endpoints. */
export type Endpoints = z.infer<typeof endpoints>

/** Returns undefined unless all are valid addresses. */
export const parseEndpoints = (value: unknown): Endpoints | undefined => endpoints.safeParse(value).data

const document = z.object({
  authorization_endpoint: z.unknown(),
  token_endpoint: z.unknown(),
  userinfo_endpoint: z.unknown(),
})

const timeLimit = 5_000

async function discover(address: string): Promise<Endpoints | undefined> {
  try {
    const response = await fetchTyped(address, { signal: AbortSignal.timeout(timeLimit) })
    const found = document.parse(await response.json())
    return parseEndpoints({
      authorizationUrl: found.authorization_endpoint,
      tokenUrl: found.token_endpoint,
      userinfoUrl: found.userinfo_endpoint,
    })
  } catch {
    return undefined
  }
}

const storedUnder = 'discoveredEndpoints'

/** The endpoints found by discovery when the providers were saved. */
export async function readDiscovered(database: Database): Promise<Map<string, Endpoints>> {
  const { [storedUnder]: stored } = await readSealed(database, [storedUnder])
  const entries = z.record(z.string(), endpoints).safeParse(stored).data ?? {}
  return new Map(Object.entries(entries))
}

/**
 * Runs discovery, and returns the stored endpoints of providers that don't respond. The accounts library would run it at
 * every start and block sign-ins meanwhile.
 */
export async function findEndpoints(
  database: Database,
  addresses: readonly string[],
): Promise<Map<string, Endpoints>> {
  const known = await readDiscovered(database)
  const found = new Map<string, Endpoints>()
  const ask = async (address: string) => {
    const endpoints = (await discover(address)) ?? known.get(address)
    if (endpoints) found.set(address, endpoints)
  }
  await Promise.all([...new Set(addresses)].map(ask))
  return found
}

export const saveDiscovered = (database: Database, found: ReadonlyMap<string, Endpoints>) =>
  writeSealed(database, storedUnder, Object.fromEntries(found))
