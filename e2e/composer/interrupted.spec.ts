import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { Writer } from './Writer.ts'

test.use({ expectedErrors: [/Failed to (load resource|fetch|send content)|ERR_/] })

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

/** The service gets no answer out, until the returned function says which. */
async function holdCreate(page: Page) {
  const { promise, resolve } = Promise.withResolvers<'refuse' | 'accept'>()
  await page.route(/note\.create/, async (route) => {
    if ((await promise) === 'accept') await route.continue()
    else await route.fulfill({ status: 503, json: {} })
  })
  return resolve
}

test('a refused note and the words written since are both there', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const answer = await holdCreate(page)
  await writer.write('The first thought')
  await writer.send()
  if (visitor.isOnPhone) await writer.begin()
  await page.keyboard.type('A second ')
  answer('refuse')
  await expect(visitor.message('operation-failed')).toBeVisible()
  await page.keyboard.type('one')
  await expect(writer.text).toHaveText(/The first thought\s*A second one/)
  await page.unroute(/note\.create/)
  await writer.send()
  await expect(writer.card('A second one')).toContainText('The first thought')
})

test('what is written while the service is away waits for it', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.begin()
  await page.route(/trpc|api/, (route) => route.abort('connectionrefused'))
  await page.keyboard.type('Written on the train')
  await writer.send()
  await expect(visitor.message('operation-failed')).toBeVisible()
  await page.unroute(/trpc|api/)
  await page.reload()
  await writer.begin()
  await expect(writer.text).toHaveText('Written on the train')
  await writer.send()
  await expect(writer.card('Written on the train')).toBeVisible()
})

test('closing the tab in the middle of a send loses nothing, and sends nothing twice', async ({
  page,
  context,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const arrived = Promise.withResolvers<void>()
  await page.route(/note\.create/, async (route) => {
    if (!route.request().postData()?.includes('Arrived')) return
    await route.fetch()
    arrived.resolve()
  })
  await writer.write('Arrived without an answer')
  await writer.send()
  await arrived.promise
  await writer.write('Never arrived')
  await writer.send()
  await expect(writer.card('Never arrived')).toBeVisible()
  // A page that is closed at once lets go of requests that were held back.
  await page.goto('about:blank')
  await page.close()

  const next = new Writer(new Visitor(await context.newPage(), 'en'))
  await next.page.goto('/')
  await expect(next.card('Arrived without an answer')).toHaveCount(1)
  await next.begin()
  await expect(next.text).toHaveText('Never arrived')
  await next.send()
  await expect(next.card('Never arrived')).toHaveCount(1)
})

test('no key is lost while the editor loads on a slow device', async ({ page, context, visitor }) => {
  test.skip(visitor.isOnPhone, 'Phones load it with the sheet')
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto('/')
  const field = page.getByRole('textbox').and(page.locator('textarea'))
  await field.click()
  let typed = ''
  for (let word = 1; word < 8 || (await field.isVisible()); word += 1) {
    typed += `word${word} `
    await page.keyboard.type(`word${word} `)
  }
  await page.keyboard.type('end')
  await expect(new Writer(visitor).text).toHaveText(`${typed}end`)
})
