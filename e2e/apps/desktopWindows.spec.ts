import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'
import { StandInShell } from './StandInShell.ts'

// The browser logs what is refused after the App was removed.
test.use({ expectedErrors: [new RegExp(`${sandboxNotice.source}|extensions.data|app-runtime`)] })

test('the desktop application shows an App in a window of the system, or the page does', async ({
  page,
  context,
  visitor,
  account,
  service,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('pomodoro')
  const shell = new StandInShell(page)
  await shell.start(context, service.origin)
  await page.goto('/')
  const open = async () => {
    await visitor.button('plugin').click()
    await page.getByRole('menuitem', { name: 'Pomodoro', exact: true }).click()
  }
  const opened = context.waitForEvent('page')
  await open()
  const own = await opened
  const timer = own.locator('iframe').contentFrame()
  await timer.getByRole('button', { name: 'Start' }).click()
  expect(own.viewportSize()).toEqual({ width: 300, height: 400 })
  await expect(own.getByText('Pomodoro', { exact: true })).toBeVisible()
  await expect(own.getByRole('banner')).toHaveCount(0)

  // The page's button says that it plays, as long as its window is open.
  const mark = visitor.button('plugin').locator('img')
  await expect(mark).toBeVisible()
  await own.getByRole('button', { name: visitor.text('close') }).click()
  await expect(mark).toHaveCount(0)
  expect(own.isClosed()).toBe(true)

  shell.refuses = true
  await open()
  const above = page.getByRole('region', { name: 'Pomodoro' })
  const pause = above.locator('iframe').contentFrame().getByRole('button', { name: 'Pause' })
  await expect(pause).toBeVisible()

  // Removed meanwhile: the next thing that it saves is refused.
  await apps.uninstall(installationId)
  await pause.click()
  await expect(above).toHaveCount(0)
  await expect(visitor.button('plugin')).toHaveCount(0)
})
