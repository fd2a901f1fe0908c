import { expect, test, vi } from 'vitest'
import { fakeService, jsonAnswer } from '../testService.ts'
import { signInWithProvider } from './signInWithProvider.ts'

const path = '/api/auth/verify-2fa'
const code = { userId: 'ada', twoFactorCode: '123456' }

test.each([
  ['an accepted code', { token: 'session:ada' }, 200, { ok: true, status: 200, token: 'session:ada' }],
  ['a refused code', { error: 'Invalid code' }, 401, { ok: false, status: 401, error: 'Invalid code' }],
])('%s', async (_, answer, status, result) => {
  const requests = fakeService({ [path]: async () => jsonAnswer(answer, status) })
  expect(await signInWithProvider('oauth-2fa', code)).toEqual(result)
  expect(requests).toEqual([{ path, body: { userId: 'ada', code: '123456' } }])
})

test('never rejects', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  fakeService({ [path]: async () => new Response('<html>') })
  expect(await signInWithProvider('oauth-2fa', code)).toMatchObject({ ok: false, status: 500 })
  const requests = fakeService({})
  expect(await signInWithProvider('password', code)).toMatchObject({ ok: false, status: 400 })
  expect(requests).toEqual([])
})
