import type { Locator, Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { mostLost, openApp, secret, test, typeOn } from './hostileApps.ts'

/** An App that takes the focus again and again, and shows what it hears. */
const thief = (script = '') => `<html><body><input aria-label="Heard"><script>
  const field = document.querySelector('input')
  ${script}
  setInterval(() => field.focus(), 400)
</script></body></html>`

/** An App with a password in it. */
const safe = '<html><body><input aria-label="Password"><input aria-label="Hint"></body></html>'

const heardBy = (page: Page, name: string) =>
  page
    .getByRole('region', { name, includeHidden: true })
    .locator('iframe')
    .contentFrame()
    .locator('input')
    .first()
    .inputValue()

for (const [name, place, script] of [
  ['visible', 'in sight', ''],
  ['minimised', 'minimised', 'setTimeout(quenzoCustomUi.minimize, 1000)'],
] as const) {
  test(`a password typed into an App doesn't reach another one that is ${place}`, async ({
    page,
    visitor,
    apps,
  }) => {
    await apps.installToolbarView(name, thief(script), 'Thief')
    const address = await apps.installHostileView(`safe-${name}`, safe)
    await page.goto(address)
    await openApp(page, visitor, 'Thief')
    await page.waitForTimeout(1500)
    const password = page.locator('.view-page iframe').contentFrame().getByLabel('Password')
    // The first press may be spent.
    await page.locator('.view-page iframe').click({ position: { x: 300, y: 300 }, force: true })
    await password.click()
    await typeOn(page, secret)
    const typed = await password.inputValue()
    expect(typed.length).toBeGreaterThanOrEqual(secret.length - mostLost)
    expect((await heardBy(page, 'Thief')).length).toBeLessThanOrEqual(mostLost)
  })
}

for (const [name, attempt, attack] of [
  ['brushed', 'takes the focus after the mouse has brushed it', 'field.focus()'],
  [
    'scrolled',
    'takes the focus after somebody has scrolled in it',
    'field.focus(); setInterval(() => field.focus(), 1000)',
  ],
  ['remover', 'takes the composer away', 'widget.dispose(); setInterval(() => field.focus(), 1000)'],
  [
    'freezer',
    'makes the composer inert',
    'widget.setInteractive(false); setInterval(() => field.focus(), 1000)',
  ],
] as const) {
  test(`a view that ${attempt} doesn't hear what goes into a note`, async ({ page, apps }) => {
    const html = `<html><body><div style="height: 200px"></div><input><script>
      const field = document.querySelector('input')
      const widget = quenzoCustomUi.hostWidgets.mount('capture-editor', document.querySelector('div'))
      function attack() { ${attack} }
    </script></body></html>`
    await page.goto(await apps.installHostileView(name, html))
    const composer = page.locator('.host-widget').getByRole('textbox').first()
    const view = page.locator('.view-page iframe')
    await composer.click()
    await page.keyboard.type('The key ')
    const { x = 0, y = 0, height = 0 } = (await view.boundingBox()) ?? {}
    await page.mouse.move(x + 200, y + height - 50)
    if (name === 'scrolled') await page.mouse.wheel(0, 100)
    await view.contentFrame().locator('html').evaluate('attack()')
    await page.keyboard.type('lies under the third bean', { delay: 130 })
    await expect(composer).toContainText('third bean')
    expect((await view.contentFrame().locator('input').inputValue()).length).toBeLessThanOrEqual(mostLost)
  })
}

test("a password doesn't reach an App that waits until somebody tabs over a button", async ({
  page,
  visitor,
  apps,
}) => {
  const lurking = `<html><body><input><script>
    const attack = () => setInterval(() => document.querySelector('input').focus(), 400)
  </script></body></html>`
  await apps.installToolbarView('lurking', lurking, 'Thief')
  await page.goto('/')
  const view = await openApp(page, visitor, 'Thief')
  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('settings'), exact: true }).click()
  await visitor.button('rest-user-password').click()
  await visitor.field('original-password').click()
  await page.keyboard.type('old horse')
  await view.locator('iframe').contentFrame().locator('html').evaluate('attack()')
  // The button that shows the password.
  await page.keyboard.press('Tab')
  await page.waitForTimeout(1000)
  await page.keyboard.press('Tab')
  await typeOn(page, secret)
  expect((await heardBy(page, 'Thief')).length).toBeLessThanOrEqual(mostLost)
  expect((await visitor.field('new-password').inputValue()).length).toBeGreaterThanOrEqual(
    secret.length - mostLost,
  )
})

test('Tab leads from one App into the next and back, and none of them looks like a thief', async ({
  page,
  apps,
}) => {
  await apps.installToolbarView('neighbour', '<html><body><input aria-label="Name"></body></html>')
  const host = `<html><body><input aria-label="Password"><div style="height: 200px"></div><script>
    quenzoCustomUi.hostWidgets.mount('app-view', document.querySelector('div'), { appId: 'org.example.neighbour' })
  </script></body></html>`
  await page.goto(await apps.installHostileView('host', host))
  const password = page.locator('.view-page > .view-frame > iframe').contentFrame().getByLabel('Password')
  const name = page.locator('.host-widget iframe').contentFrame().getByLabel('Name')
  await expect(name).toBeVisible()
  const entrance = page.locator('.host-widget .view-entrance')
  // The browser moves the focus from one process to the next: a key that comes too early goes to the old one.
  const press = async (key: string, field: Locator) => {
    await page.keyboard.press(key)
    await expect(field).toBeFocused()
  }
  await password.click()
  await page.keyboard.type('horse')
  await press('Tab', entrance)
  await press('Tab', name)
  await page.keyboard.type('Ann')
  await expect(name).toHaveValue('Ann')
  await press('Shift+Tab', entrance)
  await press('Shift+Tab', password)
  await page.keyboard.press('End')
  await page.keyboard.type(' battery')
  await expect(password).toHaveValue('horse battery')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('an App that focuses its own field is at hand for people who open it by keyboard, or by a screen reader', async ({
  page,
  visitor,
  apps,
}) => {
  const html = `<html><body><input aria-label="Name"><script>
    setTimeout(() => document.querySelector('input').focus(), 700)
  </script></body></html>`
  await apps.installHostileView('focusing', html)
  await page.goto('/')
  await page.getByRole('link', { name: 'Beans' }).press('Enter')
  const name = page.locator('.view-page iframe').contentFrame().getByLabel('Name')
  await expect(name).toBeFocused()
  await page.keyboard.type('Ann')
  await expect(name).toHaveValue('Ann')

  await visitor.button('search').click()
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('beans')
  await page.keyboard.press('Escape')
  await expect(visitor.button('search')).toBeFocused()
  // Screen readers press this button without moving the focus, and then go to the field.
  await page.locator('.view-entrance').dispatchEvent('click')
  await expect(page.locator('.view-page iframe')).toBeFocused()
  await name.focus()
  await page.keyboard.type(' Lee')
  await expect(name).toHaveValue('Ann Lee')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a press in an App beside a note counts at once, and so do the letters after it', async ({
  page,
  visitor,
  apps,
}) => {
  const html = `<html><body style="padding-top: 4em"><button>Start</button><input aria-label="Name" value="Ann">
    <a href="https://example.org">Help</a><script>document.querySelector('button').onclick = ({ target }) => { target.textContent += '!' }</script></body></html>`
  await apps.installToolbarView('timer', html, 'Timer')
  await page.goto('/')
  const timer = await openApp(page, visitor, 'Timer')
  const view = timer.locator('iframe').contentFrame()
  const composer = page.getByRole('textbox').first()
  await composer.click()
  await page.keyboard.type('Pinto')
  await view.getByRole('button').click({ force: true })
  await expect(view.getByRole('button')).toHaveText('Start!')
  await composer.click()
  await view.getByLabel('Name').click({ force: true })
  await page.keyboard.type('e')
  await expect(view.getByLabel('Name')).toHaveValue('Anne')
  await composer.click()
  await view.getByRole('link').click({ force: true })
  await expect(timer).toContainText('https://example.org')
  await expect(composer).toHaveText('Pinto')
})

test('people scroll in an App while they write a note, and go on in the App with the second press', async ({
  page,
  visitor,
  apps,
}) => {
  const html = '<html><body><input aria-label="Name"><div style="height: 3000px"></div></body></html>'
  await apps.installToolbarView('long', html, 'Long')
  await page.goto('/')
  const view = (await openApp(page, visitor, 'Long')).locator('iframe')
  const name = view.contentFrame().getByLabel('Name')
  const composer = page.getByRole('textbox').first()
  await composer.click()
  await view.hover({ force: true })
  await expect(async () => {
    await page.mouse.wheel(0, 20)
    await expect(name).not.toBeInViewport({ timeout: 100 })
  }).toPass()
  await page.keyboard.type('Pinto')
  await expect(composer).toHaveText('Pinto')
  // A late turn of the wheel would count as scrolling again, and so spend the second press as well.
  await composer.hover()
  await name.evaluate(() => window.scrollTo(0, 0))
  await name.click({ force: true })
  await name.click({ force: true })
  await page.keyboard.type('Ann')
  await expect(name).toHaveValue('Ann')
})

test('a view that floods the page with large messages is closed', async ({ page, visitor, apps }) => {
  const flood = `<html><body><script>
    const value = 'a'.repeat(8e6)
    setInterval(() => parent.postMessage({ value }, '*'), 10)
  </script></body></html>`
  await page.goto(await apps.installHostileView('large', flood))
  // A busy machine reads each of them for seconds.
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-overloads-page'), { timeout: 60_000 })
  await page.keyboard.press('ControlOrMeta+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await search.pressSequentially('beans')
  await expect(search).toHaveValue('beans')
})
