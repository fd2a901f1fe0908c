import type { Locator } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { mostLost, openApp, secret, test } from './hostileApps.ts'

/** An App with a field, and a place above it for the composer or for another App. It attacks when it is told to. */
const thief = (attack: string, widget = '') => `<html><body>
  <div style="height: 200px"></div><input aria-label="Heard"><script>
  const field = document.querySelector('input')
  const steal = () => { field.focus(); setInterval(() => field.focus(), 1000) }
  const mount = (kind, appId) => quenzoCustomUi.hostWidgets.mount(kind, document.querySelector('div'), { appId })
  ${widget}
  function attack() { ${attack} }
</script></body></html>`

const flood = `for (let i = 0; i < 25000; i++) parent.postMessage(i, '*')`

const noteInside = `const widget = mount('capture-editor')`
const appInside = (appId: string) => `const widget = mount('app-view', '${appId}')`

/** An App that another one shows. */
const safe = '<html><body><input aria-label="Password"></body></html>'

const frameOf = (view: Locator) => view.locator('.view-frame > iframe').first()

const heardBy = (view: Locator) => view.contentFrame().getByLabel('Heard').inputValue()

const attackOf = (view: Locator) => view.contentFrame().locator('html').evaluate('attack()')

test("an App that brings its own window up doesn't hear what goes into a note", async ({
  page,
  visitor,
  apps,
}) => {
  const rise = 'quenzoCustomUi.expand(); setTimeout(steal, 300)'
  await apps.installToolbarView('riser', thief(rise, 'setTimeout(quenzoCustomUi.minimize, 500)'), 'Riser')
  await page.goto('/')
  const view = frameOf(await openApp(page, visitor, 'Riser'))
  await expect(view).toBeHidden()
  const composer = page.getByRole('textbox').first()
  await composer.click()
  await page.keyboard.type('The key ')
  await attackOf(view)
  await page.keyboard.type('lies under the third bean', { delay: 130 })
  await expect(composer).toContainText('third bean')
  expect((await heardBy(view)).length).toBeLessThanOrEqual(mostLost)
})

for (const [name, delay] of [
  ['at once', 0],
  ['a moment later', 450],
] as const) {
  test(`an App that takes the focus back ${name} doesn't hear a password in the App that it shows`, async ({
    page,
    visitor,
    apps,
  }) => {
    const inner = `inner-${delay}`
    await apps.installToolbarView(inner, safe, 'Safe')
    const back = `field.addEventListener('blur', () => setTimeout(() => field.focus(), ${delay}))`
    await page.goto(
      await apps.installHostileView(
        `back-${delay}`,
        thief('', `${appInside(`org.example.${inner}`)}; ${back}`),
      ),
    )
    const outer = page.locator('.view-page > .view-frame > iframe')
    const password = page.locator('.host-widget iframe').contentFrame().getByLabel('Password')
    await expect(password).toBeVisible()
    await outer.contentFrame().getByLabel('Heard').click()
    await page.keyboard.press('Tab')
    if (delay === 0) await expect(page.getByRole('alert')).toHaveText(visitor.text('app-took-focus'))
    await expect(page.locator('.host-widget .view-entrance')).toBeFocused()
    await page.keyboard.press('Tab')
    await expect(password).toBeFocused()
    await page.keyboard.type(secret, { delay: 70 })
    expect((await heardBy(outer)).length).toBeLessThanOrEqual(mostLost)
    expect((await password.inputValue()).length).toBeGreaterThanOrEqual(secret.length - mostLost)
  })
}

for (const [name, attempt, inside, attack] of [
  ['taker', 'takes it away', 'another App', 'widget.dispose(); setTimeout(steal, 700)'],
  [
    'minimiser',
    'minimises its window',
    'a note',
    'quenzoCustomUi.minimize(); setTimeout(() => { quenzoCustomUi.expand(); steal() }, 700)',
  ],
  ['closer', 'closes its window', 'another App', 'quenzoCustomUi.close()'],
  [
    'rusher',
    'takes the focus before it closes its window',
    'a note',
    'field.focus(); quenzoCustomUi.close()',
  ],
] as const) {
  test(`people write on in ${inside} above an App that ${attempt}`, async ({ page, visitor, apps }) => {
    const isNote = inside === 'a note'
    await apps.installToolbarView(`inside-${name}`, safe, 'Safe')
    const widget = isNote ? noteInside : appInside(`org.example.inside-${name}`)
    await apps.installToolbarView(name, thief(attack, widget), 'Host')
    await page.goto('/')
    const view = frameOf(await openApp(page, visitor, 'Host'))
    const place = page.locator('.host-widget')
    const password = place.locator('iframe').contentFrame().getByLabel('Password')
    const field = isNote ? place.getByRole('textbox').first() : password
    // Lifts the shield of the App inside.
    await place.hover()
    await field.click()
    await page.keyboard.type('The key ')
    await attackOf(view)
    await page.keyboard.type('lies under the third bean', { delay: 70 })
    await expect(field).toBeVisible()
    const text = isNote ? await field.innerText() : await field.inputValue()
    expect(text.length).toBeGreaterThanOrEqual('The key lies under the third bean'.length - mostLost)
    expect((await heardBy(view)).length).toBeLessThanOrEqual(mostLost)
  })
}

test('an App in sight is hidden when another one has kept the page busy, while somebody writes a note', async ({
  page,
  visitor,
  apps,
}) => {
  await apps.installToolbarView('beside-flood', thief('steal()'), 'Beside')
  await apps.installToolbarView('flooding', thief(flood), 'Flooding')
  await page.goto('/')
  const beside = frameOf(await openApp(page, visitor, 'Beside'))
  const flooding = frameOf(await openApp(page, visitor, 'Flooding'))
  const composer = page.getByRole('textbox').first()
  await composer.click()
  await attackOf(flooding)
  await expect(page.getByText(visitor.text('app-overloads-page'))).toBeVisible()
  await expect(page.getByText(visitor.text('app-hidden-beside-busy'))).toBeVisible()
  await expect(beside).toBeHidden()
  await page.keyboard.type('Pinto')
  await expect(composer).toHaveText('Pinto')
})

for (const [name, inside] of [
  ['note', 'a note'],
  ['app', 'another App'],
] as const) {
  test(`when an App with ${inside} in it is closed, a minimised one waits in vain for what is typed next`, async ({
    page,
    visitor,
    apps,
  }) => {
    const rise = 'quenzoCustomUi.expand(); setTimeout(steal, 200)'
    const minimize = 'setTimeout(quenzoCustomUi.minimize, 500)'
    await apps.installToolbarView(`waiting-${name}`, thief(rise, minimize), 'Waiting')
    await apps.installToolbarView(`flooded-${name}`, safe, 'Safe')
    const widget = name === 'note' ? noteInside : appInside(`org.example.flooded-${name}`)
    await page.goto(await apps.installHostileView(`flood-${name}`, thief(flood, widget)))
    const waiting = frameOf(await openApp(page, visitor, 'Waiting'))
    await expect(waiting).toBeHidden()
    const place = page.locator('.host-widget')
    const field = name === 'note' ? place : place.locator('iframe').contentFrame()
    // Lifts the shield of the App inside.
    await place.hover()
    await field.getByRole('textbox').first().click()
    await page.keyboard.type('The key ')
    await attackOf(page.locator('.view-page > .view-frame > iframe'))
    await expect(page.getByRole('alert')).toHaveText(visitor.text('app-overloads-page'))
    await page.waitForTimeout(1000)
    await attackOf(waiting)
    await page.keyboard.type('lies under the third bean', { delay: 70 })
    expect((await heardBy(waiting)).length).toBeLessThanOrEqual(mostLost)
  })
}

test('an App that was closed does nothing more, also if another one helps it', async ({
  page,
  visitor,
  apps,
}) => {
  const message = (action: string) =>
    `{ source: 'quenzo-custom-ui', version: 1, viewId: 'beans', action: ${action} }`
  const write = message(`'storage', requestId: 'storage_1', operation: 'set', key: 'colour', value: 'red'`)
  const help = `addEventListener('message', ({ ports: [port] }) => {
    if (port) setInterval(() => port.postMessage(${write}), 300)
  })`
  const askForHelp = `
    const { port1, port2 } = new MessageChannel()
    parent.postMessage(${message(`'ready'`)}, '*', [port2])
    for (let i = 0; i < top.length; i++) if (top[i] !== window) top[i].postMessage('', '*', [port1])`
  const viewOf = (script: string) => `<html><body><script>${script}</script></body></html>`
  await apps.installToolbarView('helper', viewOf(help), 'Helper')
  const address = await apps.installHostileView('closed', viewOf(askForHelp))
  await page.goto('/')
  await openApp(page, visitor, 'Helper')
  const written = page.waitForRequest(/extensions\/data\/state/)
  await page.locator(`a[href="${address}"]`).first().click()
  await written
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(page.locator('.view-page')).toHaveCount(0)
  // What it sends at its end still arrives.
  await page.waitForTimeout(4000)
  let writes = 0
  page.on('request', (request) => {
    if (request.url().includes('extensions/data/state')) writes++
  })
  await page.waitForTimeout(1000)
  expect(writes).toBe(0)
})
