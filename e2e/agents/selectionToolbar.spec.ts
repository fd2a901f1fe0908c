import type { Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'
import { test } from './computerOwner.ts'
import type { StandInComputer } from './StandInComputer.ts'

// The service refuses questions while AI is switched off.
test.use({ serviceSettings: { hasDemoModel: true }, expectedErrors: [/api\/ai\/command/] })

test.beforeEach(async ({ context, visitor, account, service, computer }) => {
  await computer.install(context, service.origin)
  await visitor.register(account)
})

const lastCall = (computer: StandInComputer, name: string) =>
  computer.calls.findLast((call) => call.name === name)?.value

const press = (page: Page, name: string) => page.getByRole('button', { name }).click()

test('a small window translates selected text and answers questions about it', async ({ page, computer }) => {
  await page.goto('/quicktool')
  await expect(page.getByRole('button', { name: 'Translate' })).toBeVisible()
  await expect(page.getByRole('navigation')).toHaveCount(0)
  await expect.poll(() => lastCall(computer, 'resizeQuickTool')).toMatchObject({ height: 52 })
  await computer.select('Bohnen brauchen Wärme')

  await press(page, 'Translate')
  await expect(page.getByRole('status')).toContainText('Translate the selected text')
  await expect.poll(() => lastCall(computer, 'resizeQuickTool')).toEqual({ width: 432, height: 390 })

  await press(page, 'Ask Quenzo')
  const field = page.getByRole('textbox')
  await expect(field).toBeFocused()
  await field.fill('Why?')
  // This Enter picks a word of an input method.
  await field.dispatchEvent('keydown', { key: 'Enter', isComposing: true })
  await expect(page.getByRole('button', { name: 'Send' })).toBeEnabled()
  await expect(page.getByRole('status')).toHaveCount(0)
  await field.press('Enter')
  await expect(page.getByRole('status')).toContainText("Answer the user's question")

  // The next selection begins anew.
  await computer.select('Something else')
  await expect(field).toHaveCount(0)
  await expect.poll(() => lastCall(computer, 'resizeQuickTool')).toMatchObject({ height: 52 })
  await press(page, 'Copy')
  await expect.poll(() => lastCall(computer, 'copyText')).toBe('Something else')
  await expect.poll(() => computer.calls.at(-1)?.name).toBe('hideQuickTool')
})

test('an application is left alone, and with Codex chosen no text goes to the service', async ({
  page,
  context,
  computer,
}) => {
  await context.addInitScript(() => localStorage.setItem('selectedAgentRuntime', '"codex"'))
  await page.goto('/quicktool')
  await expect(page.getByRole('button', { name: 'Translate' })).toBeVisible()
  await computer.select('Secret plans')
  await press(page, 'Translate')
  await expect(page.getByRole('status')).toContainText('Codex was asked')

  await press(page, 'More actions')
  await expect.poll(() => lastCall(computer, 'resizeQuickTool')).toMatchObject({ height: 144 })
  const saved = page.waitForResponse(/config\.set/)
  await page.getByRole('menuitem', { name: 'Switch off in this program' }).click()
  expect((await saved).request().postData()).toContain('example.reader')
})

test('Codex gets no selected text once AI is switched off elsewhere', async ({ page, context, computer }) => {
  await context.addInitScript(() => localStorage.setItem('selectedAgentRuntime', '"codex"'))
  await page.goto('/quicktool')
  await expect(page.getByRole('button', { name: 'Translate' })).toBeVisible()
  await callElsewhere(page, 'config.set', { key: 'aiEnabled', value: false })
  await computer.select('Secret plans')
  await press(page, 'Translate')
  await expect(page.getByRole('status')).toContainText('No AI model configured')
})

test('the toolbar is set up in the desktop application, which hears of it at each start', async ({
  page,
  computer,
}) => {
  computer.seesSelectedText = false
  await page.goto('/settings?tab=hotkey')
  await page.getByRole('switch', { name: 'Show a toolbar on selected text' }).click()
  await expect(page.getByText('does not let Quenzo see')).toBeVisible()
  computer.seesSelectedText = true
  await press(page, 'Check again')
  await expect(page.getByText('does not let Quenzo see')).toBeHidden()

  await page.getByRole('switch', { name: 'Copy', exact: true }).click()
  await page.getByRole('button', { name: 'Reorder Ask Quenzo' }).press('ArrowUp')
  const saved = page.waitForResponse(
    (response) => response.request().postData()?.includes('example.reader') ?? false,
  )
  await press(page, 'Add an application')
  await expect(page.getByText('example.reader')).toBeVisible()
  await saved

  computer.calls.length = 0
  await page.goto('/')
  await expect
    .poll(() => lastCall(computer, 'configureTextSelection'))
    .toMatchObject({
      enabled: true,
      order: ['translation', 'qna', 'copy'],
      features: { copy: false, qna: true },
      disabledApps: [{ bundleId: 'example.reader' }],
    })
})
