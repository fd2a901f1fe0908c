import { expect, test } from 'vitest'
import { validateCredentials } from './validateCredentials.ts'

const signin = {
  mode: 'signin',
  identifier: 'ada',
  email: '',
  password: '12345678',
  confirmation: '',
} as const
const signup = { ...signin, mode: 'signup', email: 'a@b.c', confirmation: '12345678' } as const

test.each([
  [signin, undefined],
  [{ ...signin, identifier: ' ', password: '' }, 'username-or-email-required'],
  [{ ...signin, password: '1234567' }, 'password-minimum-length'],
  [signup, undefined],
  [{ ...signup, password: '1234567', email: '' }, 'password-minimum-length'],
  [{ ...signup, confirmation: '12345679', email: '' }, 'passwords-do-not-match'],
  [{ ...signup, email: ' ' }, 'email-required'],
])('case %#: %o', (credentials, problem) => {
  expect(validateCredentials(credentials)).toBe(problem)
})
