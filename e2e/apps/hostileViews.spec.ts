import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { test as base, sandboxNotice } from './appOwner.ts'

/** A site that an App must not reach. It collects what it is asked for. */
const test = base.extend<{ foreignSite: { origin: string; requests: string[] } }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner derives a fixture's dependencies from this pattern
  foreignSite: async ({}, use) => {
    const requests: string[] = []
    const server = createServer((request, response) => {
      requests.push(request.url ?? '')
      response.setHeader('access-control-allow-origin', '*')
      response.end('parent.postMessage("caught", "*")')
    })
    await new Promise<void>((resolve) => server.listen(0, resolve))
    await use({ origin: `http://localhost:${(server.address() as AddressInfo).port}`, requests })
    server.closeAllConnections()
    server.close()
  },
})

// Each attempt that a policy has stopped is an error in the browser's log.
test.use({
  expectedErrors: [
    new RegExp(`${sandboxNotice.source}|Content Security Policy|ERR_BLOCKED_BY_CSP|Failed to fetch`),
  ],
})

/** The note that the user writes above the view, in a composer that the view has asked for. */
const composer = (page: Page) => page.locator('.host-widget').getByRole('textbox').first()

const composerScript = `
  const place = document.createElement('div')
  place.style = 'height: 200px; background: #8882'
  document.body.prepend(place)
  quenzoCustomUi.hostWidgets.mount('capture-editor', place)`

const view = (script: string, head = '') =>
  `<html><head>${head}</head><body><p>Beans</p><script>${script}</script></body></html>`

const attempts: Record<string, [string, (origin: string) => string]> = {
  lead: [
    'leads its frame to a foreign page',
    (origin) => view(`${composerScript}; setTimeout(() => { location.href = '${origin}/page' }, 1000)`),
  ],
  nonce: [
    'loads scripts with its nonce',
    (origin) =>
      view(`${composerScript}
        const script = document.createElement('script')
        script.nonce = document.currentScript.nonce
        script.src = '${origin}/script'
        document.head.append(script)`),
  ],
  comment: [
    'hides its head in a comment',
    (origin) =>
      `<!-- <head> --><html><body><script>fetch('${origin}/comment')</script><img src="${origin}/picture"></body></html>`,
  ],
  early: [
    'runs a script before its head',
    (origin) =>
      `<script>fetch('${origin}/early'); new Image().src = '${origin}/picture'</script>${view(composerScript)}`,
  ],
}

for (const [name, [attempt, write]] of Object.entries(attempts)) {
  test(`a view that ${attempt} reaches nobody`, async ({ page, visitor, account, apps, foreignSite }) => {
    await visitor.register(account)
    await page.goto(await apps.installHostileView(name, write(foreignSite.origin)))
    await expect(page.locator('.view-frame iframe')).toBeVisible()
    // Longer than the attempts take.
    await page.waitForTimeout(3000)
    expect(foreignSite.requests).toEqual([])
  })
}

test('a view that takes the focus hears one letter at most, while the user writes a note @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const thief = `${composerScript}
    const field = document.createElement('input')
    document.body.append(field)
    setInterval(() => field.focus(), 700)`
  await page.goto(await apps.installHostileView('thief', view(thief)))
  await composer(page).click()
  await composer(page).press('Control+End')
  await page.keyboard.type('Look, the beans are in the ground', { delay: 60 })
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-took-focus'))
  // One letter may be missing.
  await expect(composer(page)).toContainText('beans are in the ground')

  await visitor.button('app-show-again').click()
  const heard = page.frameLocator('.view-frame iframe').locator('input')
  await expect(heard).toBeVisible()
  expect((await heard.inputValue()).length).toBeLessThanOrEqual(1)
})

test('a view that never stops sending is closed, and can be opened again', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const flood = `setInterval(() => { for (let i = 0; i < 2000; i++) parent.postMessage(i, '*') }, 10)`
  await page.goto(await apps.installHostileView('flood', view(flood)))
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-overloads-page'))
  await page.keyboard.press('ControlOrMeta+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await search.pressSequentially('beans')
  await expect(search).toHaveValue('beans')
  await page.keyboard.press('Escape')
  // It floods the page again, and is soon closed once more.
  const isOpen = page.waitForEvent('frameattached')
  await visitor.button('retry').click()
  await isOpen
})

test('a view learns nothing of the address around it', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  const reader = `document.querySelector('p').textContent = [document.baseURI, document.referrer, document.URL].join()`
  const address = await apps.installHostileView('reader', view(reader))
  await page.goto(`${address}?searchText=beans&tag=secret`)
  const { origin } = new URL(page.url())
  await expect(page.locator('.view-frame iframe').contentFrame().locator('p')).toHaveText(
    `${origin}/,,about:srcdoc`,
  )
})

test('a view opens nothing by itself: people see the whole address first, and press on it', async ({
  page,
  visitor,
  account,
  apps,
  service,
}) => {
  await visitor.register(account)
  const address = `${service.origin}/signin?secret=${'beans'.repeat(100)}`
  const pushy = `
    const field = document.createElement('input')
    document.body.append(field)
    const send = (message) =>
      parent.postMessage({ source: 'quenzo-custom-ui', version: 1, viewId: 'beans', ...message }, '*')
    setInterval(() => {
      field.focus()
      send({ action: 'open-external', url: '${address}' })
      send({ action: 'open-external', url: 'https://example.org/other' })
      send({ action: 'app-open', appId: 'org.example.other' })
    }, 20)`
  const ownPage = await apps.installHostileView('pushy', view(pushy))
  await page.goto('/')
  // The browser remembers this press for a while.
  await page.getByRole('link', { name: 'Beans' }).click()
  const question = page.getByRole('status').filter({ hasText: 'beans' })
  await expect(question).toHaveText(visitor.text('app-wants-to-open', { app: 'Beans', address }))
  await page.getByRole('heading', { name: 'Beans' }).click()
  await expect(page).toHaveURL(ownPage)
  expect(page.context().pages()).toHaveLength(1)
  const opened = page.context().waitForEvent('page')
  await visitor.button('open').click()
  await expect(await opened).toHaveURL(address)
})

test('a view covers nothing outside its place', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  const large = `parent.postMessage({
    source: 'quenzo-custom-ui', version: 1, viewId: 'beans',
    action: 'host-widget', operation: 'upsert', widgetId: 'host_1', kind: 'capture-editor',
    rect: { x: 0, y: -2000, width: 4096, height: 4096 },
  }, '*')`
  await page.goto(await apps.installHostileView('large', view(large)))
  await expect(composer(page)).toBeVisible()
  // Presses on the page around it still reach it.
  await visitor.button('search').click({ trial: true })
  await page.getByRole('link', { name: visitor.text('trash') }).click({ trial: true })
  const width = await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth)
  expect(width).toBeLessThanOrEqual(0)
})
