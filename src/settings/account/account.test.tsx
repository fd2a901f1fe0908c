import { QueryClient } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { ChangePasswordForm } from './ChangePasswordForm.tsx'
import { ProfileForm } from './ProfileForm.tsx'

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

test('a new password revokes no access tokens without a question, also if their list does not load', async () => {
  fakeProcedures({})
  render(<ChangePasswordForm />, { wrapper: wrapper() })
  await screen.findByRole('checkbox', { name: 'also-revoke-tokens' })
})
