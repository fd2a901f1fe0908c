import { expect, test, vi } from 'vitest'
import { loadSignInScreen } from './loadSignInScreen.ts'

const last = [{ id: 'github', name: 'GitHub', icon: '' }]

const refusal = (code: string) => async () =>
  Response.json([{ error: { json: { message: '', code: -32004, data: { code } } } }], { status: 404 })

test.each([
  ['cannot be reached has the providers of the last visit', () => Promise.reject(new TypeError()), last],
  ['fails has them, too', refusal('INTERNAL_SERVER_ERROR'), last],
  ['knows no settings has the usual ones', refusal('NOT_FOUND'), null],
])('a service that %s', async (_, fetch, providers) => {
  localStorage.setItem('quenzoSignInProviders', JSON.stringify(last))
  vi.stubGlobal('fetch', fetch)
  expect(await loadSignInScreen()).toMatchObject({ providers })
})
