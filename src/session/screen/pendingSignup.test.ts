import { expect, test } from 'vitest'
import { tabStorage } from '../../platform/deviceStorage.ts'
import { readPendingSignup } from './pendingSignup.ts'

const key = 'quenzoSignupResult'
const signup = { email: 'ada@example.com', requiresVerification: true, createdAt: 1000 }

test.each([
  ['a fresh one', JSON.stringify(signup), true, true],
  ['one of another shape', JSON.stringify({ ...signup, createdAt: null }), false, false],
  ['an old one', JSON.stringify({ ...signup, createdAt: 999 }), false, false],
  ['a broken one', '{', false, true],
])('%s', (_, stored, isRead, stays) => {
  tabStorage.set(key, stored)
  expect(readPendingSignup(1_801_000)).toEqual(isRead ? signup : undefined)
  expect(tabStorage.get(key) !== null).toBe(stays)
})
