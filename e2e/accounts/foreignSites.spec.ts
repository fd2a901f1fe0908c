import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { choose } from '../feed/reading.ts'
import { writeElsewhere } from '../notes/writing.ts'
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

test('the hosts of pictures and films do not learn where they are shown', async ({
  page,
  visitor,
  account,
  publish,
}) => {
  await visitor.register(account)
  const host = await publish('')
  await writeElsewhere(page, `Rose\n\n![](${host}rose.png)\n\n<video src="${host}rose.mp4" />`)
  const askedFrom: (string | undefined)[] = []
  page.on('request', async (request) => {
    if (request.url().startsWith(host)) askedFrom.push((await request.allHeaders()).referer)
  })
  await page.goto('/')
  await expect.poll(() => askedFrom).toEqual([undefined, undefined])
  await choose(visitor, page.getByRole('article'), 'edit')
  await expect(page.locator('[data-slate-editor] video')).toBeVisible()
  await expect.poll(() => askedFrom.length).toBeGreaterThan(2)
  expect(new Set(askedFrom)).toEqual(new Set([undefined]))
})
