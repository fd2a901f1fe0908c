import { cpSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { picture } from '../composer/picture.ts'
import { Writer } from '../composer/Writer.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { expect, test } from './ownBrowser.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

test('a newcomer who comes back another day is still signed in, and finds the first note', async ({
  openBrowser,
  account,
}) => {
  const visitor = await openBrowser()
  await visitor.signUp(account)
  await visitor.button('continue-to-quenzo').click()
  await visitor.leaveTour()
  const writer = new Writer(visitor)
  await writer.write('Sow the beans')
  await writer.send()
  await expect(writer.card('Sow the beans')).toBeVisible()

  const next = new Writer(await openBrowser())
  await next.page.goto('/')
  await expect(next.card('Sow the beans')).toBeVisible()
})

test('the application opens again after long notes', async ({ openBrowser, account }) => {
  const visitor = await openBrowser()
  await visitor.register(account)
  const { page } = visitor
  for (let note = 0; note < 20; note++) {
    await callElsewhere(page, 'note.create', { content: `Note ${note} ${'word '.repeat(30_000)}` })
  }
  for (let visit = 0; visit < 3; visit++) {
    await page.goto('/')
    await expect(page.getByRole('article').first()).toBeVisible()
    // The list is stored once the page has nothing else to do.
    await page.waitForTimeout(2000)
  }
})

test.describe(() => {
  test.use({ expectedErrors: [/Failed to (load resource|upload)|ERR_FAILED/] })

  test('words and a recording that are not sent are there when the browser opens again, also on a full disk', async ({
    openBrowser,
    account,
    service,
  }) => {
    const visitor = await openBrowser()
    await visitor.register(account)
    const { page } = visitor
    await page.goto('/')
    await page.route('**/api/file/upload', (route) => route.abort())
    await new Writer(visitor).write('Listen to the rain')
    await visitor.button('recording').click()
    await visitor.button('grant-microphone-permission').click()
    await expect(page.getByRole('timer')).toContainText(/00:0[1-9]/)
    await visitor.button('stop').click()
    await visitor.button('save').click()
    await expect(visitor.button('upload-again')).toBeVisible()

    const next = await openBrowser()
    const devtools = await next.page.context().newCDPSession(next.page)
    await devtools.send('Storage.overrideQuotaForOrigin', { origin: service.origin, quotaSize: 1000 })
    await next.page.goto('/')
    const writer = new Writer(next)
    await expect(writer.text).toContainText('Listen to the rain')
    await expect(next.button('play')).toBeVisible()
    await writer.text.click()
    await writer.send()
    await expect(
      writer.card('Listen to the rain').getByRole('button', { name: next.text('play') }),
    ).toBeVisible()
  })
})

/** Another page of the site reads from the databases without end, so that nobody else gets an answer. */
async function blockDatabases(page: Page) {
  const other = await page.context().newPage()
  await other.goto('/robots.txt')
  await other.evaluate(async () => {
    for (const { name = '' } of await indexedDB.databases()) {
      const opening = indexedDB.open(name)
      opening.onsuccess = () => {
        const [store = ''] = opening.result.objectStoreNames
        const files = opening.result.transaction(store, 'readwrite').objectStore(store)
        const goOn = () => {
          files.count().onsuccess = goOn
        }
        goOn()
      }
    }
  })
  return other
}

test('the application opens without what the device does not hand over, and keeps it for later', async ({
  openBrowser,
  account,
}) => {
  const visitor = await openBrowser()
  const { page } = visitor
  await visitor.register(account)
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/ai')
  const question = visitor.field('search-quenzo-content-or-help-create')
  await question.fill('Which harbour is this?')
  const choosing = page.waitForEvent('filechooser')
  await visitor.button('more').last().click()
  await page.getByRole('menuitem', { name: visitor.text('upload-image') }).click()
  await (await choosing).setFiles(picture('harbour.png'))
  await expect(page.getByText('harbour.png')).toBeVisible()

  const other = await blockDatabases(page)
  await page.goto('/')
  await expect(page.getByRole('article')).toBeVisible({ timeout: 10_000 })
  await expect(visitor.message('question-pictures-unread')).toBeVisible()
  await page.goto('/ai')
  await question.press('End')
  await question.pressSequentially(' And when?')
  await other.close()
  await page.reload()
  await expect(question).toHaveValue('Which harbour is this? And when?')
  await expect(page.getByText('harbour.png')).toBeVisible()
})

/** The same application whose first file has another name, and no longer the old one. */
function nextBuild(folder: string) {
  cpSync('dist', folder, { recursive: true })
  const [, name = ''] = readFileSync('dist/index.html', 'utf8').match(/src="\/assets\/([^"]+)\.js"/) ?? []
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  for (const file of files.filter((path) => /\.(html|js)$/.test(path))) {
    const path = join(folder, file)
    const text = readFileSync(path, 'utf8')
    if (text.includes(name)) writeFileSync(path, text.replaceAll(name, 'next-version'))
  }
  renameSync(join(folder, 'assets', `${name}.js`), join(folder, 'assets', 'next-version.js'))
  return folder
}

test('after an update, a browser that has the former version opens the new one', async ({
  openBrowser,
  account,
  service,
}) => {
  const visitor = await openBrowser()
  await visitor.register(account)
  await writeElsewhere(visitor.page, 'Sow the beans')
  await visitor.page.goto('/')
  await expect(visitor.page.getByRole('article')).toBeVisible()
  await visitor.page.context().close()

  await service.update(nextBuild(test.info().outputPath('next')))
  const { page } = await openBrowser()
  await page.goto('/')
  await expect(page.getByRole('article')).toBeVisible()
  await expect(page.locator('script[src*=next-version]')).toBeAttached()
  await page.context().close()
  await service.update('dist')
})
