import { setTimeout } from 'node:timers/promises'
import { expect, test } from '../accounts/journey.ts'
import { otherBrowsers } from './otherBrowsers.ts'
import { signIn } from './signIn.ts'

for (const Browser of otherBrowsers) {
  test(`in ${Browser.name} the application opens again, at whatever moment it was left, and by Back`, async ({
    visitor,
    account,
    service,
  }) => {
    test.skip(!Browser.isInstalled, 'not installed')
    test.setTimeout(300_000)
    await visitor.register(account)
    const browser = await Browser.start()
    try {
      await signIn(browser, service.origin, account)
      for (let visit = 0; visit < 8; visit += 1) {
        await browser.open(`${service.origin}/notes`)
        await setTimeout(visit * 80)
        await browser.open(service.origin)
        await expect
          .poll(() => browser.read(`document.querySelector('main') !== null`), { timeout: 60_000 })
          .toBe('true')
      }
      await browser.open(`${service.origin}/manifest.json`)
      await browser.read('history.back()')
      // Without its lock, other windows would take over what is written in this one. The page may load anew meanwhile.
      const locks = 'navigator.locks.query().then(({ held }) => held.length)'
      await expect(async () => expect(await browser.read(locks)).toBe('1')).toPass({ timeout: 60_000 })
    } finally {
      await browser.close()
    }
  })
}
