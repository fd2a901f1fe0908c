import type { Browser, Page } from '@playwright/test'
import type { Visitor } from '../accounts/Visitor.ts'

/** Somebody without an account, who opens the service under another name of this machine. */
export const newReader = (browser: Browser, owner: Page, baseURL = ''): Promise<Page> =>
  browser.newPage({
    baseURL: baseURL.replace('localhost', '127.0.0.1'),
    viewport: owner.viewportSize(),
    locale: 'en-US',
  })

/** A link as it works under the reader's name of the service. */
export const pathOf = (link: string) => {
  const { pathname, search, hash } = new URL(link)
  return pathname + search + hash
}

/** Takes a link back, in the dialog that shows it. */
export async function stopSharing(visitor: Visitor) {
  await visitor.button('cancel-share').click()
  const question = visitor.page.getByRole('dialog', { name: visitor.text('cancel-share') })
  await question.getByRole('button', { name: visitor.text('cancel-share') }).click()
  await question.waitFor({ state: 'hidden' })
}
