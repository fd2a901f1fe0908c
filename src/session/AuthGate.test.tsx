import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { initTranslations } from '../texts/translations.ts'
import { authClient } from '../transport/auth.ts'
import { event } from '../transport/event.ts'
import { fakeService, jsonAnswer } from '../transport/testService.ts'
import { AuthGate } from './AuthGate.tsx'
// The gate loads them when it needs them. Here they are part of the start, which may take as long as it likes.
import './AuthScreen.tsx'
import './userSession.ts'

const ann = { user: { id: 'ann', email: 'ann@example.com' }, session: {} }

const signInScreen = () => screen.findByRole('heading', { name: 'sign-in-to-quenzo' })
const application = () => screen.findByText('The application')
const storedToken = () => JSON.parse(localStorage.getItem('quenzoToken') ?? 'null')

/** The service's word on who is signed in, for the next question. */
function fakeSession() {
  const questions: ((answer: Response) => void)[] = []
  fakeService({
    '/locales/en/translation.json': {},
    '/api/auth/get-session': () => new Promise((resolve) => questions.push(resolve)),
  })
  return async (...answer: Parameters<typeof jsonAnswer>) => {
    await vi.waitFor(() => expect(questions).toHaveLength(1))
    questions.pop()?.(jsonAnswer(...answer))
  }
}

/** As when another tab has changed the session, or people come back to this one. */
const askAgain = () => act(() => authClient.$store.notify('$sessionSignal'))

test('the gate follows what the service says of the session, and what the user wants', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  localStorage.setItem('quenzoToken', '{"token":"of the last visit"}')
  vi.stubGlobal('requestIdleCallback', (run: () => void) => run())
  const answerSession = fakeSession()
  await initTranslations()
  render(<AuthGate>The application</AuthGate>)
  expect(document.body.textContent).toBe('')

  await answerSession({ message: 'Too busy' }, 503)
  await signInScreen()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(storedToken()).toEqual({ token: 'of the last visit' })

  askAgain()
  await answerSession(ann)
  await application()
  expect(storedToken()).toMatchObject({
    token: 'session:ann',
    user: { id: 'ann', name: 'ann@example.com', nickname: '', image: '', role: 'user' },
  })

  askAgain()
  expect(screen.getByText('The application')).toBeDefined()
  await answerSession(null)
  await signInScreen()
  await vi.waitFor(() => expect(storedToken()).toBeNull())

  askAgain()
  await answerSession(ann)
  await application()
  act(() => event.emit('user:signout'))
  await signInScreen()
  askAgain()
  await answerSession(ann)
  await signInScreen()
  await vi.waitFor(() => expect(storedToken()).toBeNull())
}, 20_000)
