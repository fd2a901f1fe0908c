import type { Locator, Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { sandboxNotice, test } from './appOwner.ts'

test.use({ expectedErrors: [new RegExp(`${sandboxNotice.source}|extensions.data`)] })

/** Counts, so that it shows when it has started over. */
const counter = `<html><body><p id="count"></p><button>Play</button><button>Hide</button><button>End</button>
  <script>
    let count = 0
    setInterval(() => { document.getElementById('count').textContent = ++count }, 100)
    const [play, hide, end] = document.querySelectorAll('button')
    play.onclick = () => quenzoCustomUi.state(true, 'Counting beans')
    hide.onclick = () => quenzoCustomUi.minimize()
    end.onclick = () => quenzoCustomUi.close()
  </script></body></html>`

const appWindow = (page: Page, name: string) => page.getByRole('region', { name })
const countOf = async (view: Locator) =>
  Number(await view.locator('iframe').contentFrame().locator('#count').textContent())

async function openApp(page: Page, visitor: Visitor, name: string) {
  await visitor.button('plugin').click()
  await page.getByRole('menuitem', { name, exact: true }).click()
  const view = appWindow(page, name)
  await expect(view.locator('iframe')).toBeVisible()
  await view.evaluate((element) => Promise.all(element.getAnimations().map(({ finished }) => finished)))
}

const boxOf = async (element: Locator) => {
  const box = await element.boundingBox()
  if (!box) throw new Error('Not on the page')
  const { x, y, width, height } = box
  return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) }
}

/** Presses at a point and pulls from there. */
async function pull(page: Page, from: { x: number; y: number }, by: { x: number; y: number }) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(from.x + by.x / 2, from.y + by.y / 2)
  await page.mouse.move(from.x + by.x, from.y + by.y)
  await page.mouse.up()
}

test('words go on in the composer that an App shows, and back in the list, without a second copy', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const desk = `<html><body><div style="height: 200px"></div><script>
    quenzoCustomUi.hostWidgets.mount('capture-editor', document.querySelector('div'))
  </script></body></html>`
  await apps.installToolbarView('desk', desk, 'Desk')
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Buy beans')
  await openApp(page, visitor, 'Desk')
  const inApp = page.locator('.host-widget')
  const inList = page.locator('.feed-head')
  await inApp.getByRole('textbox').click()
  await expect(writer.text).toBeFocused()
  await page.keyboard.type(' and peas')
  await expect(inApp.getByRole('textbox')).toHaveText('Buy beans and peas')
  await inList.getByRole('textbox').click()
  await expect(writer.text).toBeFocused()
  await page.keyboard.type(', and corn')
  await inApp.getByRole('textbox').click()
  await expect(writer.text).toBeFocused()
  await writer.send()
  await expect(writer.card('Buy beans and peas, and corn')).toBeVisible()
  await expect(inList.getByRole('textbox')).toHaveValue('')
  await inList.getByRole('textbox').click()
  await expect(writer.text).toBeFocused()
  await page.keyboard.type('Call mother')
  await writer.send()
  await expect(page.getByRole('article')).toHaveText([/Call mother/, /Buy beans and peas, and corn/])

  await inApp.getByRole('textbox').click()
  await expect(writer.text).toBeFocused()
  await page.keyboard.type('Feed the cat')
  await appWindow(page, 'Desk')
    .getByRole('button', { name: visitor.text('minimize-window') })
    .click()
  await expect(writer.text).toHaveText('Feed the cat')
  await expect(inList.getByRole('button', { name: visitor.text('send') })).toBeVisible()
})

test('windows are raised, moved, resized, minimised and closed, and open in their place again', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  await apps.installToolbarView('counter', counter)
  await page.goto('/')
  await openApp(page, visitor, 'Beans')
  await openApp(page, visitor, 'Pomodoro')
  const [beans, pomodoro] = [appWindow(page, 'Beans'), appWindow(page, 'Pomodoro')]
  const isInFront = async (front: Locator, { x, y }: { x: number; y: number }) =>
    front.evaluate((element, [x, y]) => element.contains(document.elementFromPoint(x, y)), [x, y] as const)

  // Both stand in the corner. A press inside a view raises its window.
  const start = await boxOf(pomodoro)
  const middle = { x: start.x + start.width / 2, y: start.y + start.height / 2 }
  expect(await isInFront(pomodoro, middle)).toBe(true)
  const count = await countOf(beans)
  const seen = await boxOf(beans)
  await page.mouse.click(seen.x + 20, seen.y + 5)
  await expect.poll(() => isInFront(beans, middle)).toBe(true)
  expect(await countOf(beans)).toBeGreaterThanOrEqual(count)

  // So it also closes what is open above the page.
  await page.getByRole('button', { name: visitor.text('filter') }).click()
  const popover = page.locator('.filter-popover')
  await expect(popover.locator(':focus')).toBeVisible()
  await page.mouse.click(seen.x + 20, seen.y + seen.height - 20)
  await expect(popover).toBeHidden()

  // Over the other view as well, nothing is lost.
  await openApp(page, visitor, 'Pomodoro')
  await pull(page, { x: start.x + 80, y: start.y + 20 }, { x: -500, y: -200 })
  await expect.poll(async () => (await boxOf(pomodoro)).x).toBe(start.x - 500)
  await pull(page, { x: start.x - 500, y: start.y }, { x: -60, y: 0 })
  const moved = { x: start.x - 560, y: start.y - 200, width: start.width + 60, height: start.height }
  await expect.poll(() => boxOf(pomodoro)).toEqual(moved)

  await pomodoro.getByRole('button', { name: visitor.text('minimize-window') }).click()
  await expect(pomodoro).toBeHidden()
  await openApp(page, visitor, 'Pomodoro')
  await pomodoro.getByRole('button', { name: visitor.text('close') }).click()
  await expect(pomodoro).toHaveCount(0)
  await page.reload()
  await openApp(page, visitor, 'Pomodoro')
  await expect.poll(() => boxOf(pomodoro)).toEqual(moved)
})

test('an App plays on while people write, change pages and turn their phone @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('pomodoro')
  await apps.installToolbarView('player', counter)
  await page.goto('/')
  await openApp(page, visitor, 'Beans')
  const beans = appWindow(page, 'beans')
  const view = beans.locator('iframe').contentFrame()
  await view.getByRole('button', { name: 'Play' }).click()
  const count = await countOf(beans)
  if (visitor.isOnPhone) {
    // The window covers the page.
    await view.getByRole('button', { name: 'Hide' }).click()
    await expect(beans).toBeHidden()
  }
  const writer = new Writer(visitor)
  await writer.write('Sow the peas')
  await writer.send()
  await expect(writer.card('Sow the peas')).toBeVisible()
  const goTo = (name: string) =>
    page
      .getByRole('link', { name: visitor.text(name), exact: true })
      .first()
      .click()
  await goTo('notes')
  await expect(page).toHaveURL(/notes$/)
  const size = page.viewportSize() ?? { width: 0, height: 0 }
  await page.setViewportSize({ width: size.height, height: size.width })
  await page.setViewportSize(size)

  if (visitor.isOnPhone) await openApp(page, visitor, 'Beans')
  await expect(beans).toBeVisible()
  await expect.poll(() => countOf(beans)).toBeGreaterThan(count + 20)
  if (!visitor.isOnPhone) return
  const last = await countOf(beans)
  await page.goBack()
  await expect(beans).toBeHidden()
  await expect(page).toHaveURL(/notes$/)
  await page.goBack()
  await expect(writer.card('Sow the peas')).toBeVisible()
  await openApp(page, visitor, 'Beans')
  expect(await countOf(beans)).toBeGreaterThan(last)
})

test('an App shows another one inside its page, and opens it in a window after a press', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installToolbarView('inner', counter)
  const host = `<html><body><div id="place" style="height: 200px"></div><button>Open</button><p></p><script>
    const { apps, hostWidgets } = quenzoCustomUi
    hostWidgets.mount('app-view', document.getElementById('place'), { appId: 'org.example.inner' })
    document.querySelector('button').onclick = () => apps.open('org.example.inner')
    const look = async () => {
      document.querySelector('p').textContent = 'Offered: ' + (await apps.status('org.example.inner'))
    }
    window.addEventListener('quenzo:apps-changed', look)
    look()
  </script></body></html>`
  await page.goto(await apps.installHostileView('host', host))
  const view = page.locator('.view-page > .view-frame > iframe').contentFrame()
  await expect(view.getByText('Offered: true')).toBeVisible()
  const inner = page.locator('.host-widget iframe')
  await expect(inner.contentFrame().locator('#count')).toHaveText(/\d/)

  // The edge of the sidebar follows the pointer over the App, and lets go there.
  const sidebar = page.locator('.sidebar')
  const { x, width } = await boxOf(sidebar)
  await pull(page, { x: x + width, y: 400 }, { x: 60, y: 0 })
  await page.mouse.move(600, 400)
  await expect.poll(async () => (await boxOf(sidebar)).width).toBe(width + 60)
  await view.getByRole('button', { name: 'Open' }).click()
  await visitor.button('open').click()
  const opened = appWindow(page, 'Beans')
  await opened.locator('iframe').contentFrame().getByRole('button', { name: 'End' }).click()
  await expect(opened).toHaveCount(0)

  // The browser has forgotten the presses on the page.
  await page.waitForTimeout(5000)
  await view.getByRole('button', { name: 'Open' }).hover({ force: true })
  await view.getByRole('button', { name: 'Open' }).click()
  await expect(opened).toBeVisible()
})

test('an App that is switched off closes, and comes back to the header when it is switched on', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.listSamples()
  await apps.installSample('pomodoro')
  await page.goto('/apps/cloud.quenzo.pomodoro')
  await openApp(page, visitor, 'Pomodoro')
  await visitor.button('marketplace-action-manage').click()
  const isOn = page.getByRole('switch', { name: visitor.text('marketplace-enabled') })
  await isOn.click()
  await expect(appWindow(page, 'Pomodoro')).toHaveCount(0)
  await expect(page.locator('.app-toolbar-button')).toHaveCount(0)
  await isOn.click()
  await expect(page.locator('.app-toolbar-button')).toBeVisible()
})

test('a window without a title bar can be seen, and its grip moves, names and minimises it', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const invisible = `<html><body style="background: none"><script>
    for (const phase of ['start', 'move', 'end']) {
      const place = { x: phase === 'start' ? 0 : -400, y: 0 }
      const head = { source: 'quenzo-custom-ui', version: 1, viewId: 'beans' }
      parent.postMessage({ ...head, action: 'drag', phase, ...place }, '*')
    }
  </script></body></html>`
  await apps.installToolbarView('invisible', invisible)
  await page.goto('/')
  await openApp(page, visitor, 'Beans')
  const beans = appWindow(page, 'Beans')
  const { x, y, width } = await boxOf(beans)
  expect(x + width).toBe((page.viewportSize()?.width ?? 0) - 24)
  const look = beans.locator('.app-window-view')
  await expect(look).toHaveCSS('background-color', /^(rgb\(|oklch\([^/]*\))/)
  await expect(look).toHaveCSS('border-top-width', '1px')
  await pull(page, { x: x + 40, y: y - 6 }, { x: -300, y: -50 })
  await expect.poll(async () => (await boxOf(beans)).x).toBe(x - 300)

  // It can't cover the header.
  await pull(page, { x: x - 260, y: y - 56 }, { x: 0, y: -500 })
  await visitor.button('plugin').click({ trial: true })
  const grip = beans.locator('.app-window-grip')
  await expect(grip).toHaveText('Beans')
  await grip.getByRole('button', { name: visitor.text('minimize-window') }).click()
  await expect(beans).toBeHidden()
})

test('what somebody types in an App stays through a change of theme or language and an update', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const form = (label: string) => `<html><body><input aria-label="${label}"></body></html>`
  await page.addInitScript(() => {
    // The views have no storage.
    if (window === window.parent) localStorage.setItem('userTheme', 'system')
  })
  await page.emulateMedia({ colorScheme: 'light' })
  await page.goto(await apps.installHostileView('form', form('First')))
  const view = page.locator('.view-page iframe').contentFrame()
  const root = view.locator('html')
  await expect(root).toHaveAttribute('data-quenzo-theme', 'light')
  await view.getByLabel('First').fill('Pinto')
  await page.emulateMedia({ colorScheme: 'dark' })
  await expect(root).toHaveAttribute('data-quenzo-theme', 'dark')
  await expect(view.getByLabel('First')).toHaveValue('Pinto')

  await apps.updateHostileView('form', form('Second'))
  // As when people come back to the tab.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  const notice = page.getByText(visitor.text('marketplace-updated'))
  await expect(notice).toBeVisible()
  await expect(view.getByLabel('First')).toHaveValue('Pinto')
  await visitor.button('restart').click()
  await expect(view.getByLabel('Second')).toBeVisible()
  await expect(notice).toHaveCount(0)

  await view.getByLabel('Second').fill('Borlotti')
  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('language') }).click()
  await page.getByRole('menuitemradio', { name: 'Deutsch' }).click()
  const restart = page.getByRole('button', { name: 'Neu starten' })
  await expect(restart).toBeVisible()
  await expect(view.getByLabel('Second')).toHaveValue('Borlotti')
  await restart.click()
  await expect(root).toHaveAttribute('lang', 'de')
  await expect(restart).toHaveCount(0)
})
