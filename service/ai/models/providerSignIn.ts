import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { aiKeyInputs } from '../../../src/contracts/ai/aiInputs.ts'
import { providerAddresses } from './providers.ts'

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

/** Exchanges the code of a sign-in for a key. */
export async function keyOf({
  code,
  codeVerifier,
}: z.output<typeof aiKeyInputs.completeOAuth>): Promise<string> {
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
