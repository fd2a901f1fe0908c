import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { holdBack } from '../feed/reading.ts'
import { test } from './computerOwner.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

test.beforeEach(async ({ page, context, visitor, account, service, computer }) => {
  await computer.install(context, service.origin)
  await visitor.register(account)
  await context.addInitScript(() => localStorage.setItem('selectedAgentRuntime', '"codex"'))
  await page.goto('/ai', { waitUntil: 'networkidle' })
})

const conversation = (page: Page) => page.locator('.conversation')

async function ask(page: Page, ...steps: string[]) {
  const field = page.getByRole('textbox').last()
  await field.fill(steps.join('\n'))
  await field.press('Enter')
}

test('an agent works on the computer, shows each step, and asks before it changes something', async ({
  page,
  computer,
}) => {
  computer.engine.manners = 'twice'
  await ask(
    page,
    'say I look around.',
    'plan Look; Write',
    'run echo beans > a.txt; cat a.txt',
    'ask write b.txt Sow them',
    'ask run rm a.txt',
    'note Beans are sown #garden',
    'say All is done.',
  )
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('write b.txt Sow them').first()).toBeVisible()
  await expect(conversation(page).getByText('Ran command')).toBeVisible()
  // Typing on allows nothing.
  await page.keyboard.press('Space')
  expect(existsSync(join(computer.engine.folder, 'b.txt'))).toBe(false)
  await dialog.getByRole('button', { name: 'Allow once' }).click()
  await expect(dialog.getByText('run rm a.txt').first()).toBeVisible()
  expect(readFileSync(join(computer.engine.folder, 'b.txt'), 'utf8')).toBe('Sow them\n')
  await dialog.getByRole('button', { name: 'Deny' }).click()

  await expect(conversation(page).getByText('All is done.')).toBeVisible()
  const panel = conversation(page).getByRole('button', { name: /Thought for/ })
  await expect(panel).toHaveAttribute('aria-expanded', 'false')
  expect(readFileSync(join(computer.engine.folder, 'a.txt'), 'utf8')).toBe('beans\n')
  // An agent takes no question twice.
  await expect(conversation(page).getByRole('button', { name: 'Copy' })).toHaveCount(2)
  await expect(conversation(page).getByRole('button', { name: /^(Edit|Refresh)$/ })).toHaveCount(0)

  // It is all there after a reload.
  await page.reload()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: /^say I look around/ }).click()
  await panel.click()
  await expect(conversation(page).getByText('b.txt', { exact: true })).toBeVisible()
  await expect(conversation(page).getByText('I look around.').last()).toBeVisible()
  await expect(conversation(page).getByText('All is done.').last()).toBeVisible()
  await page.goto('/')
  await expect(page.getByText('Beans are sown')).toBeVisible()
})

test('an agent that asks for permission waits for a pause in the next question', async ({
  page,
  computer,
}) => {
  await ask(page, 'say I begin', 'wait', 'ask write a.txt Beans')
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  const field = page.getByRole('textbox').last()
  await field.pressSequentially('And then')
  computer.engine.goOn()
  await page.keyboard.type(' water them every day', { delay: 100 })
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Deny' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(field).toHaveValue('And then water them every day')
})

test('who allows one of two requests, and presses on, allows nothing else', async ({ page, computer }) => {
  await ask(page, 'say One', 'wait', 'ask write a.txt Beans')
  await expect(conversation(page).getByText('One', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'New conversation' }).first().click()
  await ask(page, 'say Two', 'wait', 'ask write b.txt Peas')
  await expect(conversation(page).getByText('Two', { exact: true })).toBeVisible()
  computer.engine.goOn()

  const dialog = page.getByRole('dialog')
  const allow = dialog.getByRole('button', { name: 'Allow once' })
  await expect(dialog.getByText('write a.txt Beans', { exact: true })).toBeVisible()
  await expect(allow).toBeEnabled()
  await allow.press('Enter')
  const next = dialog.getByText('write b.txt Peas', { exact: true })
  await expect(next).toBeVisible()
  await expect(allow).toBeEnabled()
  await page.keyboard.press('Enter')
  await expect(next).toBeVisible()
  expect(existsSync(join(computer.engine.folder, 'b.txt'))).toBe(false)
})

test('a run is stopped, and its late end leaves the next one alone', async ({ page, computer }) => {
  computer.engine.manners = 'late'
  await ask(page, 'say Slowly', 'wait')
  await expect(conversation(page).getByText('Slowly', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Stop' }).click()
  await ask(page, 'say Quickly', 'wait')
  await expect(conversation(page).getByText('Quickly', { exact: true })).toBeVisible()
  await page.waitForTimeout(1200)
  await expect(page.getByRole('button', { name: 'Stop' })).toBeVisible()
  computer.engine.goOn()
  await expect(page.getByRole('button', { name: 'Stop' })).toBeHidden()
})

test('what an agent had said when it was stopped is there after a reload', async ({ page }) => {
  await ask(page, 'say First', 'mumble I have only beg', 'wait')
  await expect(conversation(page).getByText('I have only beg', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Stop' }).click()
  await expect(page.getByRole('button', { name: 'Send' })).toBeVisible()
  await page.reload()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: /^say First/ }).click()
  await expect(conversation(page).getByText('I have only beg', { exact: true })).toBeVisible()
})

test('an agent stops when its page is reloaded, where nobody could watch it', async ({ page, computer }) => {
  await ask(page, 'say I begin', 'wait', 'write late.txt Too late')
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  await page.reload()
  await expect.poll(() => computer.engine.sessions.size).toBe(0)
  computer.engine.goOn()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: /^say I begin/ }).click()
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: /Thought for/ })).toBeVisible()
  expect(existsSync(join(computer.engine.folder, 'late.txt'))).toBe(false)
})

test('a question that is being written stays when another agent is chosen for it', async ({ page }) => {
  const field = page.getByRole('textbox').last()
  await field.fill('What grows in the shade?')
  await page.getByRole('button', { name: 'Settings' }).last().click()
  const agent = page.getByRole('button', { name: /^Pi Agent/ })
  await agent.click()
  await expect(agent).toHaveAttribute('aria-pressed', 'true')
  await page.keyboard.press('Escape')
  await expect(field).toHaveValue('What grows in the shade?')
})

test('an agent stops when its conversation is deleted', async ({ page, computer }) => {
  await ask(page, 'say I begin', 'wait')
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: /^say I begin/ }).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect.poll(() => computer.engine.sessions.size).toBe(0)
})

test("a question whose agent can't begin comes back, and the next one waits", async ({ page, computer }) => {
  const ready = Promise.withResolvers<void>()
  computer.isReady = ready.promise
  await ask(page, 'say One')
  await expect.poll(() => computer.calls).toContainEqual({ name: 'createCodexSession' })
  await ask(page, 'say Two')
  ready.reject(new Error('The computer is busy'))
  await expect(page.getByText('The computer is busy')).toBeVisible()
  await expect(page.getByRole('textbox').last()).toHaveValue('say One')
  await expect(page.getByText('say Two')).toBeVisible()
  computer.isReady = Promise.resolve()
  expect(computer.calls.filter(({ name }) => name === 'createCodexSession')).toHaveLength(1)
})

test('what an agent had done when it crashed stays, and is not asked for again', async ({
  page,
  computer,
}) => {
  await ask(page, 'say I begin', 'write a.txt Beans', 'wait', 'crash')
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  await ask(page, 'say Two')
  computer.engine.goOn()
  await expect(page.getByText('The agent has crashed')).toBeVisible()
  await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
  await expect(page.getByRole('textbox').last()).toHaveValue('say Two')
})

test('a question that is stopped before its agent is ready stands in the composer again', async ({
  page,
  computer,
}) => {
  const ready = Promise.withResolvers<void>()
  computer.isReady = ready.promise
  await ask(page, 'say Too soon')
  await expect.poll(() => computer.calls).toContainEqual({ name: 'createCodexSession' })
  await page.getByRole('button', { name: 'Stop' }).click()
  await expect(page.getByRole('textbox').last()).toHaveValue('say Too soon')
  ready.resolve()
  await page.getByRole('button', { name: 'Send' }).click()
  await expect(conversation(page).getByText('Too soon', { exact: true })).toBeVisible()
  expect(computer.engine.turns).toHaveLength(1)
})

test('a question that is stopped on its way to the service is there once', async ({ page, computer }) => {
  const starting = await holdBack(page, /agentRun\.start/)
  await ask(page, 'say Too late')
  await starting.asked
  await page.getByRole('button', { name: 'Stop' }).click()
  await expect(page.getByRole('button', { name: 'Stop' })).toBeHidden()
  await expect(page.getByRole('textbox').last()).toHaveValue('')
  const interrupted = page.waitForResponse(/agentRun\.interrupt/)
  starting.release()
  await interrupted
  await expect(conversation(page).getByText('say Too late')).toHaveCount(1)
  await page.reload()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: 'say Too late', exact: true }).click()
  await expect(conversation(page).getByText('say Too late')).toHaveCount(1)
  expect(computer.engine.turns).toHaveLength(0)
})

test('a question whose page is reloaded before its agent is ready is kept with its conversation', async ({
  page,
  computer,
}) => {
  const ready = Promise.withResolvers<void>()
  computer.isReady = ready.promise
  await ask(page, 'say Hello')
  await expect.poll(() => computer.calls).toContainEqual({ name: 'createCodexSession' })
  await page.reload()
  ready.resolve()
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: 'say Hello', exact: true }).click()
  await expect(page.getByRole('textbox').last()).toHaveValue('say Hello')
})

test('Codex answers with the chosen model, and reads files that go along without a word', async ({
  page,
  computer,
}) => {
  await page.getByRole('button', { name: 'Choose Codex model' }).click()
  await page.getByRole('menuitemradio', { name: 'Small' }).click()
  await page.getByRole('button', { name: 'Choose Codex model' }).click()
  await page.getByRole('menuitemradio', { name: 'High' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Fast mode' }).click()
  await page.keyboard.press('Escape')
  const file = { name: 'beans.csv', mimeType: 'text/csv', buffer: Buffer.from('runner,may') }
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'More' }).last().click()
  await page.getByRole('menuitem', { name: 'Attach files' }).click()
  await (await choosing).setFiles(file)
  await page.getByRole('button', { name: 'Send' }).click()
  await expect(conversation(page).getByText('📎 beans.csv')).toBeVisible()
  await expect
    .poll(() => computer.engine.turns.at(-1))
    .toMatchObject({ model: 'codex-small', reasoningEffort: 'high', serviceTier: 'fast' })
  const [sent] = computer.engine.turns.at(-1)?.attachments ?? []
  expect(readFileSync(sent?.path ?? '', 'utf8')).toBe('runner,may')
})

test.describe('without a connection', () => {
  test.use({ expectedErrors: [/Failed to load resource|net::ERR/] })

  test('an agent ends its answer, which is recorded as soon as the service is there again', async ({
    page,
    context,
    computer,
  }) => {
    await ask(page, 'say I begin', 'wait', 'write a.txt Beans', 'say All is done')
    await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
    await context.setOffline(true)
    computer.engine.goOn()
    await expect(conversation(page).getByText('All is done', { exact: true })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Stop' })).toBeHidden()
    await page.waitForTimeout(2000)
    const recorded = page.waitForResponse(
      (response) => response.request().postData()?.includes('"status":"completed"') === true,
    )
    await context.setOffline(false)
    await recorded
    await page.reload()
    await page.getByRole('button', { name: 'Conversations' }).first().click()
    await page.getByRole('button', { name: /^say I begin/ }).click()
    await expect(conversation(page).getByText('All is done', { exact: true })).toBeVisible()
  })

  test('a page that is reloaded before the service is there again loses nothing of an answer', async ({
    page,
    computer,
  }) => {
    await ask(page, 'say I begin', 'wait', 'write a.txt Beans', 'say All is done')
    await expect(conversation(page).getByText('I begin', { exact: true })).toBeVisible()
    await page.route(/agentRun\./, (route) => route.abort())
    computer.engine.goOn()
    await expect(conversation(page).getByText('All is done', { exact: true })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Stop' })).toBeHidden()
    // Twice, as people do.
    await page.reload({ waitUntil: 'networkidle' })
    await page.reload({ waitUntil: 'networkidle' })
    const recorded = page.waitForResponse(
      (response) => response.request().postData()?.includes('"status":"completed"') === true,
    )
    await page.unroute(/agentRun\./)
    await recorded
    await page.getByRole('button', { name: 'Conversations' }).first().click()
    await page.getByRole('button', { name: /^say I begin/ }).click()
    await expect(conversation(page).getByText('All is done', { exact: true })).toBeVisible()
  })
})
