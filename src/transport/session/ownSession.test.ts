import { beforeEach, expect, test, vi } from 'vitest'
import { fakeService, jsonAnswer } from '../testService.ts'

const getSession = '/api/auth/get-session'
const ben = { user: { id: 'ben' }, session: {} }
const ann = { user: { id: 'ann' }, session: {} }

beforeEach(() => localStorage.clear())

/** Each page load has its own modules; only the device's storage is shared. */
async function openPage(userId: string) {
  vi.resetModules()
  const { adoptDevice } = await import('./deviceOwner.ts')
  const { userFetch } = await import('./ownSession.ts')
  const { authClient } = await import('./auth.ts')
  if (userId) adoptDevice(userId)
  return { authClient, send: () => userFetch('/trpc/note.create') }
}

test.each([
  { now: 'the next user', session: ben, refusal: 'operation-failed' },
  { now: 'nobody', session: null, refusal: 'Unauthorized' },
  { now: 'its own user again', session: ann, refusal: undefined },
])('after a sign-in in another tab, a page checks whose session it is: $now', async (now) => {
  const page = await openPage('ann')
  const newcomer = await openPage('')
  // The response to the sign-in is pending, but its cookie may already be set.
  const requests = fakeService({
    '/api/auth/sign-up/email': () => new Promise(() => {}),
    [getSession]: now.session,
    '/trpc/note.create': {},
  })
  await page.send()
  expect(requests).toHaveLength(1)
  void newcomer.authClient.signUp.email({ email: 'b@example.com', password: 'correct horse', name: 'Ben' })
  await vi.waitFor(() => expect(requests).toHaveLength(2))

  const refusal = await page.send().then(
    () => undefined,
    ({ message }: Error) => message,
  )
  expect([refusal, requests.length]).toEqual([now.refusal, now.refusal ? 3 : 4])
})

test('a page for visitors first finishes the sign-out of a user who was offline', async () => {
  localStorage.setItem('quenzoSignOutDue', 'true')
  const requests = fakeService({ '/api/auth/sign-out': { success: true }, '/trpc/note.create': {} })
  await (await openPage('')).send()
  expect(requests.map(({ path }) => path)).toEqual(['/api/auth/sign-out', '/trpc/note.create'])
})

test('a page that still shows the former user changes nothing in the account of the next', async () => {
  const page = await openPage('ann')
  await openPage('ben')
  const requests = fakeService({ [getSession]: ben, '/api/auth/update-user': { status: true } })
  await expect(page.authClient.updateUser({ image: '/default-avatars/fox.webp' })).rejects.toThrow(
    'operation-failed',
  )
  expect(requests.map(({ path }) => path)).toEqual([getSession])
})

test('after a wrong code in another tab, a page no longer checks the session', async () => {
  const page = await openPage('ann')
  const { authClient } = await openPage('')
  const requests = fakeService({
    '/api/auth/sign-in/email': { twoFactorRedirect: true },
    '/api/auth/two-factor/verify-totp': async () => jsonAnswer({ message: 'Invalid code' }, 401),
    '/trpc/note.create': {},
  })
  await authClient.signIn.email({ email: 'b@example.com', password: 'correct horse' })
  await authClient.twoFactor.verifyTotp({ code: '123456' })
  await page.send()
  expect(requests.map(({ path }) => path)).not.toContain(getSession)
})

test('if the session cannot be checked, nothing is sent and no one is signed out', async () => {
  const page = await openPage('ann')
  localStorage.setItem('quenzoSignInBegun', 'elsewhere')
  fakeService({ [getSession]: async () => jsonAnswer({ message: 'Too busy' }, 503), '/trpc/note.create': {} })
  await expect(page.send()).rejects.toThrow('operation-failed')
})

test('the page of the new user does not check the session before its calls', async () => {
  localStorage.setItem('quenzoSignInBegun', 'by the page before')
  const requests = fakeService({ '/trpc/note.create': {} })
  await (await openPage('ben')).send()
  expect(requests).toHaveLength(1)
})
