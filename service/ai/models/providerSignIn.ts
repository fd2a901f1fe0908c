import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { aiKeyInputs } from '../../../src/contracts/ai/aiInputs.ts'
import { connectionName } from '../../../src/contracts/ai/connectionName.ts'
import { readOverview } from './connections.ts'
import type { Owner } from './findModels.ts'
import { providerAddresses } from './providers.ts'
import { saveConnection } from './saveConnection.ts'

type SignIn = z.output<typeof aiKeyInputs.completeOAuth>

/** Milliseconds. */
const patience = 15_000

/** The address at which people allow this service to use their account. It leads back to our own page only. */
export function signInAddress(
  { callbackUrl, codeChallenge }: z.output<typeof aiKeyInputs.startOAuth>,
  origins: readonly string[],
): string {
  const back = new URL(callbackUrl)
  if (!origins.includes(back.origin) || back.pathname !== '/ai-provider-callback') {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'This page may not connect a provider.' })
  }
  const address = new URL('/auth', providerAddresses.openrouter)
  address.searchParams.set('callback_url', back.href)
  address.searchParams.set('code_challenge', codeChallenge)
  address.searchParams.set('code_challenge_method', 'S256')
  return address.href
}

/** By user. A code works once, and the page sends it again if it was reloaded or the answer was lost. */
const lastSignIns = new Map<string, { code: string; connection: Promise<void> }>()

/** Connects the provider at which people have signed in. */
export function completeSignIn(owner: Owner, input: SignIn): Promise<void> {
  const last = lastSignIns.get(owner.userId)
  if (last?.code === input.code) return last.connection
  const connection = connect(owner, input)
  lastSignIns.set(owner.userId, { code: input.code, connection })
  return connection
}

async function connect(owner: Owner, input: SignIn) {
  const key = await keyOf(input)
  const { connections } = await readOverview(owner.database, owner.userId, owner.settings)
  const name = connectionName('OpenRouter', connections)
  await saveConnection(owner, { provider: input.provider, name, key })
}

/** Exchanges the code of a sign-in for a key. */
async function keyOf({ code, codeVerifier }: SignIn): Promise<string> {
  const response = await fetch(`${providerAddresses.openrouter}/auth/keys`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ code, code_verifier: codeVerifier, code_challenge_method: 'S256' }),
    redirect: 'error',
    signal: AbortSignal.timeout(patience),
  }).catch(() => undefined)
  const answer: { key?: unknown } | undefined = await response?.json().catch(() => undefined)
  if (!response?.ok || typeof answer?.key !== 'string') {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'The provider has refused the connection.' })
  }
  return answer.key
}
