import { expect, test } from 'vitest'
import { pageUser } from '../../../transport/session/deviceOwner.ts'
import { readProviderOAuthCallback } from './providerOAuth.ts'

function storageWith(state: unknown) {
  const items = new Map([['quenzo:ai-provider-oauth', JSON.stringify(state)]])
  return {
    items,
    get: (key: string) => items.get(key) ?? null,
    set: (key: string, value: string) => Boolean(items.set(key, value)),
    remove: (key: string) => void items.delete(key),
  }
}

const state = { provider: 'openrouter', verifier: 'v'.repeat(43), userId: 'ann', createdAt: 1_000 }
const longest = state.createdAt + 900_000

test.each([
  ['in time', state, 'code=abc', longest, true],
  ['too late', state, 'code=abc', longest + 1, false],
  ['from the future', state, 'code=abc', 999, false],
  ['without a code', state, '', longest, false],
  ['with a short secret', { ...state, verifier: 'v'.repeat(42) }, 'code=abc', longest, false],
  ['to the next user', { ...state, userId: 'ben' }, 'code=abc', longest, false],
  ['without a beginning', null, 'code=abc', longest, false],
])('a sign-in that comes back %s', (_, stored, query, now, isGood) => {
  pageUser.set('ann')
  const storage = storageWith(stored)
  const request = readProviderOAuthCallback(new URLSearchParams(query), storage, now)
  expect(request).toEqual(
    isGood ? { provider: 'openrouter', code: 'abc', codeVerifier: state.verifier } : undefined,
  )
  expect(storage.items.size).toBe(isGood ? 1 : 0)
})
