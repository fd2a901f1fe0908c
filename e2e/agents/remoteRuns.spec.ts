import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { StandInComputer } from './StandInComputer.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

const conversation = (page: Page) => page.locator('.conversation')

async function ask(page: Page, ...steps: string[]) {
  const field = page.getByRole('textbox').last()
  await field.fill(steps.join('\n'))
  await page.getByRole('button', { name: 'Send' }).last().click()
}

test('a phone starts a run on the computer, allows a step, comes back to it, and stops it', {
  tag: '@phone-only',
}, async ({ page: phone, visitor, account, browser, service }) => {
  const computer = new StandInComputer('Study')
  await visitor.register(account)
  const desk = await browser.newContext({
    baseURL: service.origin,
    storageState: await phone.context().storageState(),
  })
  await computer.install(desk, service.origin)
  await desk.addInitScript(() => localStorage.setItem('selectedAgentRuntime', '"codex"'))
  const desktop = await desk.newPage()
  await desktop.goto('/settings?tab=ai')
  await desktop.getByRole('switch', { name: /Let your phone/ }).click()
  await expect(desktop.getByRole('switch', { name: /Let your phone/ })).toBeChecked()

  await phone.goto('/ai')
  await expect(phone.getByRole('button', { name: /: Study$/ })).toBeVisible()
  await ask(phone, 'say I begin.', 'ask write a.txt Beans', 'wait', 'say All is done.')
  await phone.getByRole('dialog').getByRole('button', { name: 'Allow once' }).click()
  await expect.poll(() => existsSync(join(computer.engine.folder, 'a.txt'))).toBe(true)

  // Away and back, in the middle of the run.
  await phone.reload()
  await phone.getByRole('button', { name: 'More' }).last().click()
  await phone.getByRole('button', { name: 'Conversations' }).first().click()
  await phone.getByRole('button', { name: /^say I begin/ }).click()
  await expect(phone.getByRole('button', { name: 'Stop' })).toBeVisible()
  await expect(conversation(phone).getByText('a.txt', { exact: true })).toBeVisible()
  computer.engine.goOn()
  await expect(conversation(phone).getByText('All is done.')).toBeVisible()

  await ask(phone, 'say Again', 'wait')
  await expect(conversation(phone).getByText('Again', { exact: true })).toBeVisible()
  await phone.getByRole('button', { name: 'Stop' }).click()
  await expect.poll(() => computer.engine.sessions.size).toBe(0)
  await desk.close()
  computer.engine.remove()
})
