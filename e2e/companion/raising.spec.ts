import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

const codex = (page: Page) => page.getByRole('dialog', { name: 'Companion Codex' })
const section = (page: Page, name: string) => codex(page).getByRole('button', { name, exact: true })

async function openCompanions(visitor: Visitor) {
  await visitor.openUserMenu()
  await visitor.page.getByText('Companions', { exact: true }).click()
}

async function close(page: Page) {
  await codex(page).getByRole('button', { name: 'Close', exact: true }).click()
  await expect(codex(page)).toBeHidden()
}

test('a companion is chosen on the map, grows with the notes, and makes way for another', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await openCompanions(visitor)
  await section(page, 'Story').click()
  await expect(codex(page).getByRole('heading', { name: 'The first meeting' })).toBeVisible()
  await section(page, 'Map').click()
  await codex(page).getByRole('button', { name: 'View Chime Cat' }).click()
  await section(page, 'Adopt').click()
  await expect(codex(page).getByText(/Being raised by/)).toBeVisible()

  await section(page, 'Settings').click()
  const milestone = codex(page).getByLabel('Milestone 1')
  await milestone.fill('200')
  await expect(codex(page).getByRole('alert')).toHaveText(
    'Milestones must be increasing positive whole numbers.',
  )
  await milestone.fill('6')
  await section(page, 'Save milestones').click()
  const reward = codex(page).getByLabel('New note')
  await reward.fill('')
  await reward.pressSequentially('5')
  await expect(reward).toHaveValue('5')
  await close(page)

  const writer = new Writer(visitor)
  const celebration = page.getByRole('dialog', { name: 'Companion evolution. Click anywhere to close.' })
  await writer.write('The first note')
  await writer.send()
  await writer.write('The second note')
  await writer.send()
  if (visitor.isOnPhone) {
    await expect(celebration).toContainText('Breezepaw')
    await celebration.click()
  } else {
    // Nobody is interrupted: it comes only after a pause, and the next letters end it.
    await page.keyboard.type('And')
    await expect(celebration).toContainText('Breezepaw')
    await page.keyboard.type(' on')
    await expect(writer.text).toHaveText('And on')
  }
  await expect(celebration).toBeHidden()

  await openCompanions(visitor)
  await section(page, 'Companion Codex').click()
  await codex(page).getByRole('button', { name: 'Breezepaw', exact: true }).click()
  await section(page, 'View card').click()
  await page.getByRole('button', { name: 'Breezepaw, show card back' }).click()
  await page.getByRole('button', { name: 'Breezepaw, show front' }).click()
  await page.getByRole('button', { name: 'Close card' }).click()
  await codex(page)
    .getByRole('button', { name: /Chime Cat/ })
    .click()
  await expect(section(page, 'Tinkle')).toHaveAttribute('aria-pressed', 'true')

  await codex(page)
    .getByRole('button', { name: /Flame Cub/ })
    .click()
  await section(page, 'Adopt').click()
  await expect(codex(page).getByText(/Being raised by/)).toBeVisible()
  await codex(page)
    .getByRole('button', { name: /Chime Cat/ })
    .click()
  await section(page, 'Raise this one').click()
  await expect(codex(page).getByText(/Being raised by/)).toBeVisible()
  const experience = codex(page).getByRole('progressbar', { name: 'Growth experience' })
  await expect(experience).toHaveAttribute('aria-valuenow', '10')

  await section(page, 'Settings').click()
  await codex(page).getByRole('switch', { name: 'Enable companions' }).click()
  await close(page)
  await writer.write('The last note')
  await writer.send()
  await expect(writer.card('The last note')).toBeVisible()
  await openCompanions(visitor)
  await section(page, 'Companion Codex').click()
  await expect(experience).toHaveAttribute('aria-valuenow', '10')
})

test('by keyboard alone people adopt, change a milestone and turn the card', async ({ page, visitor }) => {
  await openCompanions(visitor)
  await expect(section(page, 'Companion Codex')).toBeFocused()
  const press = (name: string) => section(page, name).press('Enter')
  await press('Adopt')
  await expect(codex(page).getByText(/Being raised by/)).toBeVisible()
  await press('View card')
  const card = page.getByRole('button', { name: /Dewbud, show/ })
  await expect(card).toBeFocused()
  await page.keyboard.press('Space')
  await expect(card).toHaveAttribute('aria-pressed', 'true')
  await page.keyboard.press('Escape')
  await expect(card).toBeHidden()

  await press('Settings')
  await codex(page).getByLabel('Milestone 3').focus()
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  const save = section(page, 'Save milestones')
  await expect(save).toHaveAttribute('aria-disabled', 'true')
  // A reload would cancel the request.
  await expect(save).toHaveAttribute('aria-busy', 'false')
  await expect(save).toBeFocused()
  await page.reload()
  await openCompanions(visitor)
  await press('Settings')
  await expect(codex(page).getByLabel('Milestone 3')).toHaveValue('301')
})

test.describe('without a connection', () => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|Failed to load resource/] })

  test('a failed adoption says so, and companions that were not found can be looked for again', async ({
    page,
    visitor,
  }) => {
    await page.route(/companion\.state/, (route) => route.abort())
    await page.reload()
    await openCompanions(visitor)
    await expect(codex(page).getByText('Your companions could not be found.')).toBeVisible()
    await page.unroute(/companion\.state/)
    await section(page, 'Try again').click()

    await page.route(/companion\.adopt/, (route) => route.abort())
    await section(page, 'Adopt').click()
    await expect(page.locator('.overlay-toast li')).toContainText('Quenzo cannot be reached')
    await expect(section(page, 'Adopt')).toBeEnabled()
    await page.unroute(/companion\.adopt/)
    await section(page, 'Adopt').click()
    await expect(codex(page).getByText(/Being raised by/)).toBeVisible()
  })
})
