import { act, configure, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { initTranslations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { authClient } from '../transport/session/auth.ts'
import { fakeService, jsonAnswer } from '../transport/testService.ts'
import { AuthGate } from './AuthGate.tsx'
// The gate loads these on demand. Importing them here keeps their load time out of the test's timeouts.
import './AuthScreen.tsx'
import './userSession.ts'

// Its default of a second is too short on busy machines.
configure({ asyncUtilTimeout: 60_000 })

const ann = { user: { id: 'ann', email: 'ann@example.com' }, session: { id: '1' } }

const signInScreen = () => screen.findByRole('heading', { name: 'sign-in-to-quenzo' })
const application = () => screen.findByText('The application')
const storedToken = () => JSON.parse(localStorage.getItem('quenzoToken') ?? 'null')

/** Returns a function that answers the next session request. */
function fakeSession() {
  const requests: ((answer: Response) => void)[] = []
  fakeService({
    '/locales/en/translation.json': {},
    '/api/auth/get-session': () => new Promise((resolve) => requests.push(resolve)),
  })
  return async (...answer: Parameters<typeof jsonAnswer>) => {
    await vi.waitFor(() => expect(requests).toHaveLength(1), 10_000)
    requests.pop()?.(jsonAnswer(...answer))
  }
}

/** As after a change in another tab, or when this one gets the focus. */
const refetchSession = () => act(() => authClient.$store.notify('$sessionSignal'))

test('shows the application or the sign-in screen, depending on the session', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  localStorage.setItem('quenzoToken', '{"token":"of the last visit"}')
  vi.stubGlobal('requestIdleCallback', (run: () => void) => run())
  const answerSession = fakeSession()
  await initTranslations()
  render(<AuthGate>The application</AuthGate>)
  expect(document.body.textContent).toBe('')

  await answerSession({ message: 'Too busy' }, 503)
  await screen.findByRole('heading', { name: 'service-away' })
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(storedToken()).toEqual({ token: 'of the last visit' })

  // It asks again by itself.
  await answerSession({ message: 'Too busy' }, 503)
  await answerSession(ann)
  await application()
  expect(storedToken()).toMatchObject({
    token: 'session:ann',
    user: { id: 'ann', name: 'ann@example.com', nickname: '', image: '', role: 'user' },
  })

  const shownAtSignOut: (string | null)[] = []
  event.on('user:signout', () => shownAtSignOut.push(document.body.textContent))
  refetchSession()
  expect(screen.getByText('The application')).toBeDefined()
  await answerSession(null)
  await signInScreen()
  expect(shownAtSignOut).toEqual(['The application'])
  await vi.waitFor(() => expect(storedToken()).toBeNull())

  // Somebody who is typing there keeps the form.
  refetchSession()
  await answerSession({ message: 'Too busy' }, 503)
  await signInScreen()
  refetchSession()
  await answerSession(ann)
  await signInScreen()

  // She has signed in again in another tab.
  refetchSession()
  await answerSession({ ...ann, session: { id: '2' } })
  await vi.waitFor(() => expect(sessionStorage.getItem('quenzoSigningIn'), 'loads anew').toBe('true'))
  expect(document.body.textContent).toBe('')
}, 20_000)
