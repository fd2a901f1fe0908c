import { expect } from '../accounts/journey.ts'
import { test } from '../apps/appOwner.ts'
import { otherBrowsers } from './otherBrowsers.ts'
import { signIn } from './signIn.ts'

const page = `document.querySelector('.app-page')?.textContent`

for (const Browser of otherBrowsers) {
  test(`in ${Browser.name} an App runs in its sandbox, and keeps a record`, async ({
    visitor,
    account,
    apps,
    service,
  }) => {
    test.skip(!Browser.isInstalled, 'not installed')
    test.setTimeout(300_000)
    await visitor.register(account)
    await apps.installSample('habits')
    const browser = await Browser.start()
    const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 60_000 })
    try {
      await signIn(browser, service.origin, account)
      await browser.open(`${service.origin}/apps/run/cloud.quenzo.habits/habits`)
      await see(page).toContain('New habit')
      await browser.click(`document.querySelector('.app-page input')`)
      await browser.type('Walk')
      await browser.click(`document.querySelector('.app-page button')`)
      await see(page).toContain('Walk')
    } finally {
      await browser.close()
    }
  })
}
