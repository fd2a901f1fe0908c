import { renderHook } from '@testing-library/react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { RootStore } from '../stores/RootStore.ts'
import { tokenOfSession } from '../stores/user/sessionToken.ts'
import { subscribeToSession } from '../stores/user/subscribeToSession.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { initTranslations } from '../texts/translations.ts'
import { registerNavigate } from '../transport/navigate.ts'
import { fakeService, jsonAnswer } from '../transport/testService.ts'
import { useProviderSignIn } from './useProviderSignIn.ts'

const user = RootStore.Get(UserStore)
const visit = vi.fn()
registerNavigate(visit)

beforeAll(async () => {
  fakeService({ '/locales/en/translation.json': {} })
  await initTranslations()
  subscribeToSession()
})

beforeEach(() => {
  visit.mockReset()
  user.tokenData.save(tokenOfSession({ id: 'ann', name: 'Ann' }))
})

/** The service returns the profile of `named`, or refuses the token. */
function arrive(query: string, named?: string) {
  fakeService({
    '/api/auth/profile': () => (named ? jsonAnswer({ user: { id: named } }) : jsonAnswer({}, 401)),
  })
  return renderHook(() => useProviderSignIn(new URLSearchParams(query)))
}

test.each([
  { query: 'success=true&token=new', named: 'ann', ends: 'at home' },
  { query: 'success=true', named: 'ann', ends: 'at home' },
  { query: '', named: 'ann', ends: 'at home' },
  { query: 'success=true&token=foreign', named: 'eve', ends: 'login-failed' },
  { query: 'success=true&token=foreign', named: undefined, ends: 'login-failed' },
  { query: 'error=access_denied&success=true&token=x', named: 'ann', ends: 'access_denied' },
])('"$query" ends $ends if the service names $named', async ({ query, named, ends }) => {
  const { result } = arrive(query, named)
  await vi.waitFor(() => expect(result.current ?? (visit.mock.lastCall && 'at home')).toBe(ends))
  expect(user.id).toBe('ann')
  expect(user.token).toBe(query === 'success=true&token=new' ? 'new' : 'session:ann')
})

test('an address that names a foreign user changes nothing once its dialog is left', () => {
  const { unmount } = arrive('requiresTwoFactor=true&userId=eve')
  expect([user.id, user.requiresTwoFactor]).toEqual(['eve', true])
  unmount()
  expect([user.id, user.requiresTwoFactor]).toEqual(['ann', false])
})
