import { expect } from '@playwright/test'
import type { Account } from '../accounts/Visitor.ts'
import type { Firefox } from './Firefox.ts'

const field = (name: string) => `document.querySelector('input[name="${name}"]')`

/** Signs in through the page, in a wide window. */
export async function signIn(firefox: Firefox, origin: string, { email, password }: Account) {
  const see = (expression: string) => expect.poll(() => firefox.read(expression), { timeout: 60_000 })
  await firefox.resize(1280, 800)
  await firefox.open(`${origin}/signin`)
  await see(`${field('username')} !== null`).toBe('true')
  await firefox.click(field('username'))
  await firefox.type(email)
  await firefox.click(field('password'))
  await firefox.type(password)
  await firefox.press('Enter')
  await see('location.pathname').toBe('/')
}
