import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'

declare global {
  interface Window {
    /** Fires the desktop shell's `onCompanionChat`. */
    pressCompanion?: () => void
  }
}

test.use({ serviceSettings: { hasDemoModel: true } })

const mascot = (page: Page) => page.getByRole('button', { name: 'Quenzo assistant, click or drag' })
const panel = (page: Page) => page.getByRole('dialog', { name: 'Quenzo Assistant' })

async function ask(page: Page, text: string) {
  await panel(page).waitFor()
  await page.keyboard.type(text)
  await page.keyboard.press('Enter')
  // The demo model repeats it.
  await expect(panel(page).locator('p', { hasText: `"${text}"` })).toBeVisible()
}

test('the mascot is dragged aside, and answers on every page', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
  const start = await mascot(page).boundingBox()
  if (!start) throw new Error('The mascot has no place')
  await page.mouse.move(start.x + 36, start.y + 36)
  await page.mouse.down()
  await page.mouse.move(start.x - 164, start.y - 64, { steps: 5 })
  await page.mouse.up()
  await expect(panel(page)).toBeHidden()
  await expect.poll(() => mascot(page).boundingBox()).toMatchObject({ x: start.x - 200, y: start.y - 100 })

  await writeElsewhere(page, 'The ferry leaves at nine')
  await mascot(page).click()
  await panel(page)
    .getByRole('button', { name: visitor.text('more') })
    .click()
  await page.getByRole('menuitem', { name: visitor.text('reference-note') }).click()
  await page.getByRole('button', { name: /ferry/ }).click()
  await expect(panel(page).getByText(/ferry/)).toBeVisible()
  await panel(page).getByRole('textbox').click()
  await ask(page, 'One')
  for (const [name, question] of [
    ['notes', 'Two'],
    ['resources', 'Three'],
  ] as const) {
    await page.getByRole('link', { name: visitor.text(name), exact: true }).click()
    await panel(page).getByRole('textbox').click()
    await ask(page, question)
  }
  await expect(panel(page).locator('p', { hasText: '"One"' })).toBeAttached()

  // Escape closes the menu above the panel first.
  await panel(page)
    .getByRole('button', { name: visitor.text('switch-ai-model') })
    .click()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(panel(page)).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(panel(page)).toBeHidden()
  await expect(mascot(page)).toBeFocused()

  await page.getByRole('link', { name: 'AI', exact: true }).click()
  await expect(page.locator('.conversation p', { hasText: '"Three"' })).toBeVisible()
  await expect(mascot(page)).toBeHidden()
})

test('the conversation opens with a field that takes each letter, also in a low window', async ({
  page,
  visitor,
  account,
}) => {
  await page.setViewportSize({ width: 1024, height: 440 })
  await visitor.register(account)
  const { promise: arrival, resolve: arrive } = Promise.withResolvers<void>()
  await page.route('**/assets/AssistantPanel-*.js', async (route) => {
    await arrival
    await route.continue()
  })
  await page.goto('/')
  await mascot(page).click()
  await expect(panel(page)).toBeHidden()
  arrive()
  await panel(page).waitFor()
  await page.keyboard.type('Hello')
  await expect(panel(page).getByRole('textbox')).toHaveValue('Hello')
})

test('the mascot leaves the send button of a note in full screen free', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  await mascot(page).waitFor()
  await visitor.button('fullscreen').click()
  const editor = page.getByRole('dialog', { name: visitor.text('note') })
  await editor.getByRole('textbox').fill('Beside the mascot')
  // Without waiting for it: the press arrives as soon as nothing covers the button.
  await editor.getByRole('button', { name: visitor.text('send') }).click()
  await expect(page.getByRole('article').getByText('Beside the mascot')).toBeVisible()
})

test('the companion on the desktop opens the conversation on any page', async ({
  page,
  visitor,
  account,
  service,
}) => {
  await visitor.register(account)
  await page.addInitScript((apiOrigin) => {
    localStorage.setItem('quenzoEndpoint', apiOrigin)
    window.quenzoDesktop = {
      platform: 'darwin',
      signIn: async () => ({ ok: true }),
      onCompanionChat(open) {
        window.pressCompanion = open
        return () => {}
      },
    }
  }, service.origin)
  await page.goto('/blog-settings')
  await page.waitForFunction(() => window.pressCompanion)
  await page.evaluate(() => window.pressCompanion?.())
  await panel(page).getByRole('textbox').click()
  await ask(page, 'From the desktop')
  await page.keyboard.press('Escape')
  await expect(panel(page)).toBeHidden()
})
