import { expect } from '@playwright/test'
import type { Account } from '../accounts/Visitor.ts'
import type { OtherBrowser } from './OtherBrowser.ts'

const field = (name: string) => `document.querySelector('input[name="${name}"]')`

/** Signs in through the page, in a wide window. */
export async function signIn(browser: OtherBrowser, origin: string, { email, password }: Account) {
  const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 60_000 })
  await browser.resize(1280, 800)
  await browser.open(`${origin}/signin`)
  await see(`${field('username')} !== null`).toBe('true')
  await browser.click(field('username'))
  await browser.type(email)
  await browser.click(field('password'))
  await browser.type(password)
  // The address changes before the page loads anew, which would end the next visit.
  await browser.read('window.isSignInPage = true')
  await browser.press('Enter')
  await see('location.pathname + window.isSignInPage').toBe('/undefined')
}
