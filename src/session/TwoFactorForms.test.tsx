import { configure, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeService, jsonAnswer } from '../transport/testService.ts'
import type { AuthForm } from './screen/authForm.ts'
import { showError } from './screen/showToast.ts'
import { TwoFactorStep } from './TwoFactorForms.tsx'

vi.mock('./screen/showToast.ts')

// Its default of a second is too short on busy machines.
configure({ asyncUtilTimeout: 60_000 })

const form: AuthForm = {
  mode: 'signin',
  identifier: 'ann',
  email: '',
  password: 'correct horse',
  confirmation: '',
  staySignedIn: true,
  needsCode: true,
}

test('a sign-in that waited too long for its code begins anew, and a wrong code does not end it', async () => {
  const change = vi.fn()
  const refuseWith = (code: string, status = 401) =>
    fakeService({ '/api/auth/two-factor/verify-backup-code': async () => jsonAnswer({ code }, status) })
  render(<TwoFactorStep form={form} change={change} />)
  fireEvent.click(screen.getByRole('button', { name: 'use-backup-code' }))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'abcde-fghij' } })

  const verify = async () => {
    change.mockClear()
    fireEvent.click(screen.getByRole('button', { name: 'verify' }))
    await waitFor(() => expect(change).toHaveBeenLastCalledWith({ busy: undefined }))
  }
  refuseWith('INVALID_BACKUP_CODE')
  await verify()
  expect(change).not.toHaveBeenCalledWith({ needsCode: false })
  expect(showError).toHaveBeenLastCalledWith('invalid-backup-code')
  refuseWith('ACCOUNT_TEMPORARILY_LOCKED', 429)
  await verify()
  expect(showError, 'a right code is not called wrong').toHaveBeenLastCalledWith('too-many-codes')
  for (const end of ['INVALID_TWO_FACTOR_COOKIE', 'TOO_MANY_ATTEMPTS_REQUEST_NEW_CODE']) {
    refuseWith(end)
    await verify()
    expect(change).toHaveBeenCalledWith({ needsCode: false })
    expect(showError).toHaveBeenLastCalledWith('authentication-failed')
  }
})
