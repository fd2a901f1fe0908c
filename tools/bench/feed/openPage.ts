import type { Browser } from '@playwright/test'
import type { seededService } from './seededService.ts'

export type Service = Awaited<ReturnType<typeof seededService>>

/** Opens a page with a session. */
export async function openPage(browser: Browser, { address, account }: Service) {
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 }, baseURL: address })
  const page = await context.newPage()
  await page.request.post('/api/auth/sign-in/email', { data: account, headers: { Origin: address } })
  const devtools = await context.newCDPSession(page)
  return { page, devtools, close: () => context.close() }
}
