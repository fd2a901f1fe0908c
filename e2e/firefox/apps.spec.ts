import { expect } from '../accounts/journey.ts'
import { test } from '../apps/appOwner.ts'
import { Firefox, firefoxPath } from './Firefox.ts'
import { signIn } from './signIn.ts'

const page = `document.querySelector('.app-page')?.textContent`

test('in Firefox an App runs in its sandbox, and keeps a record', async ({
  visitor,
  account,
  apps,
  service,
}) => {
  test.skip(!firefoxPath, 'Firefox is not installed')
  test.setTimeout(300_000)
  await visitor.register(account)
  await apps.installSample('habits')
  const firefox = await Firefox.start(firefoxPath ?? '')
  const see = (expression: string) => expect.poll(() => firefox.read(expression), { timeout: 60_000 })
  try {
    await signIn(firefox, service.origin, account)
    await firefox.open(`${service.origin}/apps/run/cloud.quenzo.habits/habits`)
    await see(page).toContain('New habit')
    await firefox.click(`document.querySelector('.app-page input')`)
    await firefox.type('Walk')
    await firefox.click(`document.querySelector('.app-page button')`)
    await see(page).toContain('Walk')
  } finally {
    await firefox.close()
  }
})
