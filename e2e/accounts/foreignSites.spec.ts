import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { test as base, expect, newAccount } from './journey.ts'
import { nameOf } from './Visitor.ts'

interface ForeignSite {
  /** Serves a page on another host than the service's, and returns its address. */
  publish: (html: string) => Promise<string>
}

const test = base.extend<ForeignSite>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner derives a fixture's dependencies from this pattern
  publish: async ({}, use) => {
    let page = ''
    const site = createServer((_, response) => {
      response.writeHead(200, { 'content-type': 'text/html' }).end(page)
    })
    await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve))
    await use(async (html) => {
      page = html
      return `http://127.0.0.1:${(site.address() as AddressInfo).port}/`
    })
    site.closeAllConnections()
    site.close()
  },
})

test.use({ expectedErrors: [/403.*sign-in\/email|frame-ancestors/] })

test("a stranger's form signs nobody in to the stranger's account", async ({
  page,
  service,
  visitor,
  account,
  publish,
}) => {
  const stranger = newAccount()
  await visitor.register(stranger)
  await page.context().clearCookies()
  const address = await publish(`
    <form method="post" action="${service.origin}/api/auth/sign-in/email">
      <input name="email" value="${stranger.email}">
      <input name="password" value="${stranger.password}">
      <button>Win a prize</button>
    </form>`)
  async function winPrize() {
    await page.goto(address)
    await page.getByRole('button', { name: 'Win a prize' }).click()
    await expect(page.getByText('This page may not write to the service')).toBeVisible()
    await page.goto('/')
  }
  await winPrize()
  await expect(visitor.button('sign-in')).toBeVisible()

  await visitor.register(account)
  await winPrize()
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
})

test('another site cannot show the application in a frame', async ({ page, service, publish }) => {
  const refused = page.waitForEvent('console', (message) => message.text().includes('frame-ancestors'))
  await page.goto(await publish(`<iframe src="${service.origin}"></iframe>`))
  await refused
  await expect(page.frameLocator('iframe').locator('#root')).toHaveCount(0)
})
