import { beforeEach, expect, test, vi } from 'vitest'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { event } from '../event.ts'
import { fakeService, jsonAnswer } from '../testService.ts'
import { authClient, signOutUser } from './auth.ts'

const signOut = '/api/auth/sign-out'
const signIn = '/api/auth/sign-in/email'
const getSession = '/api/auth/get-session'

const pathsOf = (requests: { path: string }[]) => requests.map(({ path }) => path)
const ada = { email: 'ada@example.com', password: 'correct horse' }

beforeEach(() => deviceStorage.remove('quenzoSignOutDue'))

test('signing out does not wait for the service', async () => {
  fakeService({ [signOut]: () => new Promise(() => {}) })
  const handler = vi.fn()
  event.on('user:token', handler)
  event.on('user:signout', handler)
  await signOutUser()
  expect(handler.mock.calls).toEqual([[null], []])
})

test('a sign-in waits for the pending sign-out, whose response would end the new session', async () => {
  let answer = (_: Response) => {}
  const requests = fakeService({
    [signOut]: () => new Promise((resolve) => (answer = resolve)),
    [signIn]: { user: {} },
  })
  await signOutUser()
  const entered = authClient.signIn.email(ada, { disableSignal: true })
  await vi.waitFor(() => expect(pathsOf(requests)).toEqual([signOut]))
  answer(jsonAnswer({ success: true }))
  await entered
  expect(pathsOf(requests)).toEqual([signOut, signIn])
})

test('an offline sign-out is retried before the session is read', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  fakeService({})
  await signOutUser()
  await expect(authClient.getSession()).rejects.toThrow()

  const requests = fakeService({ [signOut]: { success: true }, [getSession]: null })
  await authClient.getSession()
  await authClient.getSession()
  expect(pathsOf(requests)).toEqual([signOut, getSession, getSession])
})
