import { beforeEach, expect, test, vi } from 'vitest'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { authClient, signOutUser } from './auth.ts'
import { event } from './event.ts'
import { fakeService, jsonAnswer } from './testService.ts'

const signOut = '/api/auth/sign-out'
const signIn = '/api/auth/sign-in/email'
const getSession = '/api/auth/get-session'

const pathsOf = (requests: { path: string }[]) => requests.map(({ path }) => path)
const ada = { email: 'ada@example.com', password: 'correct horse' }

beforeEach(() => deviceStorage.remove('quenzoSignOutDue'))

test('signing out is over here at once, without waiting for the service', async () => {
  fakeService({ [signOut]: () => new Promise(() => {}) })
  const heard = vi.fn()
  event.on('user:token', heard)
  event.on('user:signout', heard)
  await signOutUser()
  expect(heard.mock.calls).toEqual([[null], []])
})

test('a sign-in waits for the sign-out before it, whose answer would end the new session', async () => {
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

test('a sign-out that found no connection is sent again before anything reads the session', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  fakeService({})
  await signOutUser()
  await expect(authClient.getSession()).rejects.toThrow()

  const requests = fakeService({ [signOut]: { success: true }, [getSession]: null })
  await authClient.getSession()
  await authClient.getSession()
  expect(pathsOf(requests)).toEqual([signOut, getSession, getSession])
})
