import type { Browser, Page } from '@playwright/test'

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
