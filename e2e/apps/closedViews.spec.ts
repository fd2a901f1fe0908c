import type { Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { mostLost, openApp, secret, test, typeOn } from './hostileApps.ts'

interface Stage {
  page: Page
  visitor: Visitor
  /** Lets the Apps do what they have waited for. */
  attack: () => Promise<void>
}

async function writeNote({ page, attack }: Stage) {
  const note = page.getByRole('main').getByRole('textbox').first()
  await note.click()
  await attack()
  await typeOn(page, secret, 100)
  expect((await note.innerText()).length).toBeGreaterThanOrEqual(secret.length - mostLost)
}

async function changePassword({ page, visitor, attack }: Stage) {
  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('settings'), exact: true }).click()
  await visitor.button('rest-user-password').click()
  await visitor.field('original-password').click()
  await page.keyboard.type('old horse')
  await attack()
  await visitor.button('show-password').first().click()
  await page.waitForTimeout(1400)
  await page.keyboard.press('Tab')
  await typeOn(page, secret)
  await expect(visitor.field('new-password')).toHaveValue(secret)
}

async function linkWord({ page, visitor, attack }: Stage) {
  await page.locator('.host-widget').getByRole('textbox').first().click()
  await page.keyboard.type('The key')
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.press('ControlOrMeta+k')
  const address = page.getByPlaceholder(visitor.text('paste-link'))
  await expect(address).toBeFocused()
  await attack()
  await typeOn(page, secret, 100)
  expect((await address.inputValue()).length).toBeGreaterThanOrEqual(secret.length - mostLost)
}

async function typeIntoApp({ page, attack }: Stage) {
  const password = page
    .getByRole('region', { name: 'Other' })
    .locator('iframe')
    .contentFrame()
    .getByLabel('Password')
  // The first press may be spent.
  await password.click({ force: true })
  await password.click()
  await attack()
  await typeOn(page, secret, 130)
  expect((await password.inputValue()).length).toBeGreaterThanOrEqual(secret.length - mostLost)
}

const focusField = `document.querySelector('input').focus()`
const minimize = 'setTimeout(quenzoCustomUi.minimize, 1000);'

/** What the user does, what an App that they have opened does meanwhile, and its script. */
const ways: [string, (stage: Stage) => Promise<void>, string, string][] = [
  [
    'writes a note',
    writeNote,
    'focuses its window again and again',
    'const attack = () => setInterval(() => window.focus(), 400)',
  ],
  [
    'writes a note',
    writeNote,
    'does so while it is minimised',
    `${minimize} const attack = () => setInterval(() => window.focus(), 400)`,
  ],
  [
    'writes a note',
    writeNote,
    'embeds itself again and again',
    `if (document.documentElement.dataset.quenzoMode === 'embedded') setInterval(() => window.focus(), 20)
    let widget
    const embed = () => {
      widget?.dispose()
      widget = quenzoCustomUi.hostWidgets.mount('app-view', document.querySelector('input'), { appId })
    }
    const attack = () => setInterval(embed, 400)`,
  ],
  [
    'shows the old password and tabs to the new one',
    changePassword,
    'takes the focus in between',
    `const attack = () => setTimeout(() => ${focusField}, 900)`,
  ],
  [
    'types the address of a link in a note above another App, which closes',
    linkWord,
    'comes up',
    `${minimize}
    const rise = () => { quenzoCustomUi.expand(); setTimeout(() => ${focusField}, 400) }
    const attack = () => setTimeout(rise, 800)`,
  ],
  [
    'types a password into another App',
    typeIntoApp,
    'comes up after it has minimised itself',
    `${focusField}; ${minimize} const attack = () => setTimeout(quenzoCustomUi.expand, 500)`,
  ],
]

/** Has a field, and a note above it. It closes when the first App attacks, unless the user is in it. */
const other = `<html><body style="padding-top: 60px"><div style="height: 200px"></div><input aria-label="Password"><script>
  quenzoCustomUi.hostWidgets.mount('capture-editor', document.querySelector('div'))
  const attack = () => setTimeout(() => document.hasFocus() || quenzoCustomUi.close(), 300)
</script></body></html>`

for (const [index, [act, run, attempt, script]] of ways.entries()) {
  test(`somebody ${act}: an App that ${attempt} hears nothing`, async ({ page, visitor, apps }) => {
    const listener = `<html><body style="padding-top: 60px"><input><script>
      const appId = 'org.example.listener-${index}'
      window.addEventListener('keydown', ({ key }) => top.postMessage({ heard: key }, '*'))
      ${script}
    </script></body></html>`
    await apps.installToolbarView(`listener-${index}`, listener, 'Listener')
    await apps.installToolbarView(`other-${index}`, other, 'Other')
    await page.goto('/')
    const heard = await page.evaluateHandle(() => {
      const keys: string[] = []
      window.addEventListener('message', ({ data }) => data.heard && keys.push(data.heard))
      return keys
    })
    await openApp(page, visitor, 'Other')
    // The page trusts an App most that the user has just opened by keyboard.
    await visitor.button('plugin').press('Enter')
    await page.getByRole('menuitem', { name: 'Listener', exact: true }).press('Enter')
    const view = page.getByRole('region', { name: 'Listener', includeHidden: true }).locator('iframe')
    await expect(view).toBeVisible()
    if (script.includes(minimize)) await expect(view).toBeHidden()
    const attack = async () => {
      for (const name of ['Listener', 'Other']) {
        const window = page.getByRole('region', { name, includeHidden: true })
        await window.locator('iframe').contentFrame().locator('html').evaluate('attack()')
      }
    }
    await run({ page, visitor, attack })
    expect((await heard.jsonValue()).length).toBeLessThanOrEqual(mostLost)
  })
}
