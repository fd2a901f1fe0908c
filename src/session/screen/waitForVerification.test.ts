import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeService, jsonAnswer } from '../../transport/testService.ts'
import { waitForVerification } from './waitForVerification.ts'

const getSession = '/api/auth/get-session'
const signIn = '/api/auth/sign-in/email'
const minute = 60_000

const refused = async () => jsonAnswer({ message: 'Email not verified' }, 403)
const onSignedIn = vi.fn()
let stop = () => {}

const start = () => {
  stop = waitForVerification('ada@example.com', 'correct horse', onSignedIn)
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  stop()
  onSignedIn.mockReset()
  vi.useRealTimers()
})

test('notices a link opened in this browser within two seconds, and only once', async () => {
  let session: object | null = null
  fakeService({ [getSession]: async () => jsonAnswer(session), [signIn]: refused })
  start()
  await vi.advanceTimersByTimeAsync(minute)
  expect(onSignedIn).not.toHaveBeenCalled()
  session = { user: { id: 'ada' }, session: {} }
  await vi.advanceTimersByTimeAsync(2_000)
  await vi.advanceTimersByTimeAsync(minute)
  expect(onSignedIn).toHaveBeenCalledOnce()
})

test('signs in with the password on focus, after a link was opened elsewhere', async () => {
  const requests = fakeService({ [getSession]: null, [signIn]: { user: {} } })
  start()
  window.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(0)
  expect(onSignedIn).toHaveBeenCalledOnce()
  expect(requests.find(({ path }) => path === signIn)?.body).toMatchObject({
    email: 'ada@example.com',
    password: 'correct horse',
  })
})

test('sends no requests while the page is hidden, nor after half an hour', async () => {
  const requests = fakeService({ [getSession]: null, [signIn]: refused })
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  start()
  await vi.advanceTimersByTimeAsync(29 * minute)
  expect(requests).toEqual([])
  hidden.mockReturnValue(false)
  await vi.advanceTimersByTimeAsync(minute)
  const asked = requests.length
  expect(asked).toBeGreaterThan(25)
  window.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(5 * minute)
  expect(requests.length).toBe(asked)
})
