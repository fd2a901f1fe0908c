import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

// The browser logs the refusals that follow the removal.
test.use({
  expectedErrors: [new RegExp(`${sandboxNotice.source}|appContribution|app-runtime|extensions.data`)],
})

test('Apps stand in the sidebar where people put them, and leave it when they are removed @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('habits')
  await apps.installHostileView('beans', '<html><body>Beans</body></html>')
  const sidebar = page.getByRole('navigation', { name: visitor.text('sidebar-customization') })
  const names = () => sidebar.getByRole('link').allTextContents()
  const button = (key: string, name: string) =>
    page.getByRole('button', { name: visitor.text(key, { name }), exact: true })
  const center = sidebar.getByRole('button', { name: visitor.text('app-center'), exact: true })

  await page.goto('/')
  await visitor.showSidebar()
  await expect.poll(names).toEqual([...(await builtIn()), 'Habits', 'Beans'])

  const handle = page.getByRole('button', { name: `Habits · ${visitor.text('drag-to-reorder')}` })
  for (let step = 0; step < 4; step++) await handle.press('ArrowUp')
  const arranged = (await names()).filter((name) => name !== 'Beans')
  expect(arranged.indexOf('Habits')).toBe(arranged.length - 5)
  await button('move-to-app-center', 'Beans').click()
  await expect(center).toBeVisible()
  await expect.poll(names).toEqual(arranged)

  // The rows are there before the service has been asked, and stay when it never answers.
  await page.route('**/trpc/**appContribution**', () => {})
  await page.reload()
  await visitor.showSidebar()
  await expect.poll(names).toEqual(arranged)
  const place = await sidebar.getByRole('link', { name: 'Habits' }).boundingBox()
  await page.unrouteAll()
  await page.reload()
  await visitor.showSidebar()
  await center.click()
  expect(await names()).toEqual(arranged)
  expect(await sidebar.getByRole('link', { name: 'Habits' }).boundingBox()).toEqual(place)

  await page.getByRole('link', { name: 'Beans' }).click()
  await expect(page.locator('iframe').contentFrame().getByText('Beans')).toBeVisible()
  await visitor.showSidebar()
  await center.click()
  await button('move-back-to-sidebar', 'Beans').click()
  await expect(center).toBeHidden()
  await expect.poll(names).toEqual([...arranged, 'Beans'])

  await apps.uninstall(installationId)
  await sidebar.getByRole('link', { name: 'Habits' }).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await visitor.showSidebar()
  await expect.poll(names).toEqual([...arranged.filter((name) => name !== 'Habits'), 'Beans'])

  async function builtIn() {
    await expect(sidebar.getByRole('link', { name: 'Beans' })).toBeVisible()
    return (await names()).slice(0, -2)
  }
})
