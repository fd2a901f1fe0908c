import { QueryClient } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { forgetSignOut, isSignOutPending } from '../../transport/session/signOutMark.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { fakeService } from '../../transport/testService.ts'
import { ChangePasswordForm } from './ChangePasswordForm.tsx'
import { ProfileForm } from './ProfileForm.tsx'
import { SignInMethods } from './SignInMethods.tsx'

afterEach(() => {
  cleanup()
  forgetSignOut()
})

const wrapper = () => providersOf(new QueryClient({ defaultOptions: { queries: { retry: false } } }))

test('a profile that could not be loaded is no empty one', async () => {
  fakeProcedures({})
  render(<ProfileForm />, { wrapper: wrapper() })
  const retry = await screen.findByRole('button', { name: 'retry' })
  expect(screen.queryAllByRole('textbox')).toEqual([])
  fakeProcedures({ 'account.profile': () => ({ name: 'Ann', username: 'ann' }) })
  fireEvent.click(retry)
  await screen.findByDisplayValue('Ann')
})

test('the check of one user ID does not answer for the next one', async () => {
  const answers: ((isFree: boolean) => void)[] = []
  fakeProcedures({
    'account.profile': () => ({ name: 'Ann', username: 'first' }),
    'blog.settings': () => null,
    'workspace.signInScreen': () => ({ providers: [] }),
    'account.checkUsername': () => new Promise((resolve) => answers.push(resolve)),
  })
  render(<ProfileForm />, { wrapper: wrapper() })
  const field = await screen.findByDisplayValue('first')
  for (const username of ['ann', 'anna']) {
    fireEvent.change(field, { target: { value: username } })
    fireEvent.click(screen.getByRole('button', { name: 'check-availability' }))
  }
  await waitFor(() => expect(answers).toHaveLength(2))
  answers[0]?.(true)
  answers[1]?.(false)
  await screen.findByText('username-taken')
})

test('a new password revokes no access tokens without a question, also if their list does not load', async () => {
  fakeProcedures({})
  render(<ChangePasswordForm />, { wrapper: wrapper() })
  screen.getByRole('checkbox', { name: 'also-revoke-tokens' })
  fakeProcedures({ 'agentToken.list': () => [] })
  render(<ChangePasswordForm />, { wrapper: wrapper() })
  await waitFor(() => expect(screen.getAllByRole('checkbox')).toHaveLength(1))
})

test('after a new password, a sign-out without a connection is not forgotten', async () => {
  fakeService({ '/api/auth/change-password': {} })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { container } = render(<ChangePasswordForm />, { wrapper: wrapper() })
  for (const field of container.querySelectorAll('[type=password]')) {
    fireEvent.change(field, { target: { value: 'correct horse' } })
  }
  fireEvent.click(screen.getByRole('button', { name: 'save' }))
  await waitFor(() => expect(isSignOutPending()).toBe(true))
})

test('without the list of sign-in methods, nobody is asked for a password that may not exist', async () => {
  fakeService({ '/trpc/workspace.signInScreen': [{ result: { data: { json: { providers: [] } } } }] })
  render(
    <MemoryRouter>
      <SignInMethods />
    </MemoryRouter>,
    { wrapper: wrapper() },
  )
  await screen.findByRole('button', { name: 'retry' })
  expect(screen.queryByText('password-setting-description')).toBeNull()
})

test('the last provider that lets people in stays linked, whatever the administrator has removed', async () => {
  fakeService({
    '/api/auth/list-accounts': [
      { id: '1', providerId: 'house' },
      { id: '2', providerId: 'removed' },
    ],
    '/trpc/workspace.signInScreen': [
      { result: { data: { json: { providers: [{ id: 'house', name: 'The house', icon: '' }] } } } },
    ],
  })
  render(
    <MemoryRouter>
      <SignInMethods />
    </MemoryRouter>,
    { wrapper: wrapper() },
  )
  await screen.findByText('last-sign-in-method')
  await screen.findByText('former-provider-description')
  const buttons = screen.getAllByRole<HTMLButtonElement>('button', { name: 'unlink-account' })
  expect(buttons.map(({ disabled }) => disabled)).toEqual([true, false])
})
