import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Page, WebSocketRoute } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { askElsewhere } from '../notes/writing.ts'
import { test as base } from './computerOwner.ts'
import { StandInComputer } from './StandInComputer.ts'

interface Desktop {
  /** The application on the computer, at the settings that let the phone reach it. */
  desktop: Page
}

/** The page is the phone of the same account. */
const test = base.extend<Desktop>({
  desktop: async ({ page: phone, visitor, account, service, computer }, use) => {
    await visitor.register(account)
    const desktop = await openDesktop(phone, service.origin, computer)
    await use(desktop)
    await desktop.context().close()
  },
})

async function openDesktop(phone: Page, baseURL: string, computer: StandInComputer): Promise<Page> {
  const storageState = await phone.context().storageState()
  const desk = await phone.context().browser()?.newContext({ baseURL, storageState })
  if (!desk) throw new Error('There is no browser')
  await computer.install(desk, baseURL)
  await desk.addInitScript(() => localStorage.setItem('selectedAgentRuntime', '"codex"'))
  const desktop = await desk.newPage()
  await desktop.goto('/settings?tab=ai')
  await remoteAccess(desktop).click()
  await expect(remoteAccess(desktop)).toBeChecked()
  return desktop
}
test.use({ serviceSettings: { hasDemoModel: true } })

const remoteAccess = (desktop: Page) => desktop.getByRole('switch', { name: /Let your phone/ })
const conversation = (page: Page) => page.locator('.conversation')
const stop = (page: Page) => page.getByRole('button', { name: 'Stop' })
const location = (page: Page) => page.getByRole('button', { name: /: Study$/ })

async function ask(page: Page, ...steps: string[]) {
  const field = page.getByRole('textbox').last()
  await field.fill(steps.join('\n'))
  await page.getByRole('button', { name: 'Send' }).last().click()
}

/** A run that has begun, and waits. */
async function startRun(phone: Page) {
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'say I begin.', 'wait', 'say All is done.')
  await expect(conversation(phone).getByText('I begin.', { exact: true })).toBeVisible()
}

test('a phone starts a run on the computer, allows a step, comes back to it, and stops it', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'say I begin.', 'ask write a.txt Beans', 'wait', 'say All is done.')
  await phone.getByRole('dialog').getByRole('button', { name: 'Allow once' }).click()
  await expect.poll(() => existsSync(join(computer.engine.folder, 'a.txt'))).toBe(true)

  // Away and back, in the middle of the run.
  await phone.reload()
  await phone.getByRole('button', { name: 'More' }).last().click()
  await phone.getByRole('button', { name: 'Conversations' }).first().click()
  await phone.getByRole('button', { name: /^say I begin/ }).click()
  await expect(stop(phone)).toBeVisible()
  await expect(conversation(phone).getByText('a.txt', { exact: true })).toBeVisible()
  computer.engine.goOn()
  await expect(conversation(phone).getByText('All is done.')).toBeVisible()

  // The conversation goes on with its agent.
  await ask(phone, 'say Again', 'wait')
  await expect(conversation(phone).getByText('Again', { exact: true })).toBeVisible()
  await stop(phone).click()
  await expect.poll(() => computer.engine.sessions.size).toBe(0)
})

test('a phone finds the computer that was opened to it meanwhile', {
  tag: '@phone-only',
}, async ({ page: phone, desktop }) => {
  await remoteAccess(desktop).click()
  await expect(remoteAccess(desktop)).not.toBeChecked()
  await phone.goto('/ai', { waitUntil: 'networkidle' })
  await remoteAccess(desktop).click()
  await expect(remoteAccess(desktop)).toBeChecked()
  await phone.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(location(phone)).toBeVisible()
})

test('remote access that could not be read is not shown as off, and there with the connection', {
  tag: '@phone-only',
}, async ({ desktop }) => {
  const devices = /desktopDevice\.list/
  await desktop.route(devices, (route) => route.abort())
  await desktop.reload()
  await expect(remoteAccess(desktop)).toBeDisabled()
  await desktop.unroute(devices)
  await desktop.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(remoteAccess(desktop)).toBeChecked()
})

test('a computer is opened to other devices at the computer alone', {
  tag: '@phone-only',
}, async ({ page: phone, desktop }) => {
  const call = async (procedure: string, input?: object) => {
    const address = `/trpc/desktopDevice.${procedure}`
    const answer = await (input
      ? phone.request.post(address, { data: { json: input } })
      : phone.request.get(address))
    return (await answer.json()).result.data.json
  }
  // Before the computer itself remembered it, the service alone did. What the page still asks would be remembered anew.
  await desktop.waitForLoadState('networkidle')
  await desktop.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.startsWith('remoteAccess:')) localStorage.removeItem(key)
  })
  await desktop.reload()
  await expect(remoteAccess(desktop)).toBeChecked()

  await remoteAccess(desktop).click()
  await expect(remoteAccess(desktop)).not.toBeChecked()
  const [{ id: deviceId }] = await call('list')
  expect(await call('setRemoteAccess', { deviceId, enabled: true })).toMatchObject({
    remoteAccessEnabled: true,
  })
  await desktop.reload({ waitUntil: 'networkidle' })
  await expect(remoteAccess(desktop)).not.toBeChecked()
  await phone.goto('/ai', { waitUntil: 'networkidle' })
  await expect(location(phone)).toBeHidden()

  await remoteAccess(desktop).click()
  await expect(remoteAccess(desktop)).toBeChecked()
  await phone.reload()
  await expect(location(phone)).toBeVisible()
})

test('a run that is stopped before its agent is ready never begins', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  const ready = Promise.withResolvers<void>()
  computer.isReady = ready.promise
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'wait')
  await expect.poll(() => computer.calls).toContainEqual({ name: 'createCodexSession' })
  await stop(phone).click()
  // Until the computer has heard of it.
  await phone.waitForTimeout(500)
  ready.resolve()
  await expect(conversation(phone).getByText('wait', { exact: true })).toBeVisible()
  await expect.poll(() => computer.calls).toContainEqual({ name: 'closeAgentSession' })
  expect(computer.engine.turns).toEqual([])
})

test('a phone whose connection is cut hears the end of its run', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  const connections: WebSocketRoute[] = []
  await phone.routeWebSocket(/\/connect$/, (socket) => {
    connections.push(socket, socket.connectToServer())
  })
  await startRun(phone)
  const cut = connections.splice(0)
  for (const connection of cut) await connection.close()
  computer.engine.goOn()
  await expect(conversation(phone).getByText('All is done.')).toBeVisible()
  await expect(stop(phone)).toBeHidden()
  expect(connections).not.toEqual([])

  // Without a run, the computer is soon there again too.
  for (const connection of connections.splice(0)) await connection.close()
  await expect.poll(() => connections.length).toBeGreaterThan(0)
  await expect(location(phone)).toBeVisible()
})

test.describe('while the service restarts', () => {
  test.use({ expectedErrors: [/Failed to load resource: net::ERR_FAILED/] })

  test('a phone loses its computer for that time alone', {
    tag: '@phone-only',
  }, async ({ page: phone, desktop, computer }) => {
    await expect(remoteAccess(desktop)).toBeChecked()
    const connections: WebSocketRoute[] = []
    await phone.routeWebSocket(/\/connect$/, (socket) => {
      connections.push(socket, socket.connectToServer())
    })
    await phone.goto('/ai')
    await expect(location(phone)).toBeVisible()
    const refused = phone.waitForEvent('requestfailed')
    await phone.route('**/trpc/desktopDevice.**', (route) => route.abort())
    for (const connection of connections.splice(0)) await connection.close()
    await refused
    await expect(location(phone)).toBeHidden()
    await phone.unroute('**/trpc/desktopDevice.**')

    // At once, before the computer shows again.
    await ask(phone, 'say I am here.')
    await expect(conversation(phone).getByText('I am here.', { exact: true })).toBeVisible()
    expect(computer.engine.turns).toHaveLength(1)
  })
})

test('a question reaches the computer in use, though its line breaks while another one is on', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, service, computer }) => {
  const other = new StandInComputer('Attic')
  const attic = await openDesktop(phone, service.origin, other)
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()

  // A question waits some seconds for its computer, and a busy machine needs them to load the page.
  const [isLoaded, isReached] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  await desktop.routeWebSocket(/\/connect$/, async (socket) => {
    isLoaded.resolve()
    await isReached.promise
    socket.connectToServer()
  })
  await desktop.reload()
  await isLoaded.promise
  await expect(location(phone)).toBeHidden()
  await ask(phone, 'say I am the one.')
  isReached.resolve()
  await expect(conversation(phone).getByText('I am the one.', { exact: true })).toBeVisible()
  expect([computer.engine.turns.length, other.engine.turns.length]).toEqual([1, 0])
  await attic.context().close()
  other.engine.remove()
})

test('a question that was written before a reload and is sent right after it reaches its computer', {
  tag: '@phone-only',
}, async ({ page: phone, desktop }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  const field = phone.getByRole('textbox', { name: 'Message' })
  await field.fill('say I am here.')
  await phone.reload()
  await expect(field).toHaveValue('say I am here.')
  await field.press('Enter')
  await expect(conversation(phone).getByText('I am here.', { exact: true })).toBeVisible()
})

test('words for a computer that stays away go to no other one by themselves', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, service, computer }) => {
  const other = new StandInComputer('Attic')
  const attic = await openDesktop(phone, service.origin, other)
  await phone.clock.install()
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await phone.getByRole('textbox', { name: 'Message' }).fill('say I am the one.')
  await desktop.goto('about:blank')
  await expect(location(phone)).toBeHidden()
  await phone.clock.runFor(30_000)
  await expect(phone.getByRole('button', { name: /: Attic$/ })).toBeVisible()
  // However long they look away.
  await phone.clock.runFor(60_000)
  await expect(phone.getByText(/Your computer is offline/)).toBeVisible()
  await phone.getByRole('button', { name: 'Dismiss' }).click()
  await expect(phone.getByText(/Your computer is offline/)).toBeHidden()
  await phone.getByRole('textbox', { name: 'Message' }).press('Enter')
  await expect(conversation(phone).getByText(/a demo model/)).toBeVisible()
  expect([computer.engine.turns.length, other.engine.turns.length]).toEqual([0, 0])
  await attic.context().close()
  other.engine.remove()
})

test('a permission that is given while the connection breaks reaches the agent, once', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  let lost = 0
  await phone.routeWebSocket(/\/connect$/, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((message) => {
      if (lost === 0 && String(message).includes('approval.resolve')) lost++
      else server.send(message)
    })
  })
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'ask write a.txt Beans', 'say All is done.')
  await phone.getByRole('dialog').getByRole('button', { name: 'Allow once' }).click()
  await expect(conversation(phone).getByText('All is done.', { exact: true })).toBeVisible()
  expect(lost).toBe(1)
  expect(existsSync(join(computer.engine.folder, 'a.txt'))).toBe(true)
})

test('a question that arrives when its computer has just gone stands in the composer again', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await expect(remoteAccess(desktop)).toBeChecked()
  await phone.routeWebSocket(/\/connect$/, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((message) => {
      if (!String(message).includes('turn.start')) return server.send(message)
      const error = { kind: 'relay.error', errorId: randomUUID(), code: 'device_offline', retryable: false }
      const createdAt = new Date().toISOString()
      socket.send(JSON.stringify({ protocolVersion: 1, ...error, message: 'It is offline.', createdAt }))
    })
  })
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'say Hello')
  await expect(phone.getByText('It is offline.')).toBeVisible()
  await expect(phone.getByRole('textbox').last()).toHaveValue('say Hello')
  await expect(stop(phone)).toBeHidden()
  expect(computer.engine.turns).toEqual([])
})

test('a computer that is there twice, with the same key, serves its phone, also once one of the two has gone', {
  tag: '@phone-only',
}, async ({ page: phone, desktop }) => {
  const copy = await desktop.context().newPage()
  await copy.goto('/settings?tab=ai')
  await expect(remoteAccess(copy)).toBeChecked()
  await phone.goto('/ai')
  await expect(location(phone)).toBeVisible()
  await ask(phone, 'say I begin.', 'run sleep 2', 'say All is done.')
  await expect(conversation(phone).getByText('All is done.', { exact: true })).toBeVisible()

  await copy.close()
  await ask(phone, 'say I am the other one.')
  await expect(conversation(phone).getByText('I am the other one.', { exact: true })).toBeVisible()
})

test('a run ends when its computer may no longer be reached, and what it did stays', {
  tag: '@phone-only',
}, async ({ page: phone, desktop, computer }) => {
  await startRun(phone)
  await remoteAccess(desktop).click()
  await expect(stop(phone)).toBeHidden()
  await expect(conversation(phone).getByText('I begin.', { exact: true })).toBeVisible()
  await expect.poll(() => computer.engine.sessions.size).toBe(0)
})

test.describe('when a conversation is deleted elsewhere', () => {
  test.use({ expectedErrors: [/status of 404/] })

  test('its agent stops, and does not begin with the question that waits, which can be asked anew', {
    tag: '@phone-only',
  }, async ({ page: phone, desktop, computer }) => {
    await expect(remoteAccess(desktop)).toBeChecked()
    await startRun(phone)
    const field = phone.getByRole('textbox', { name: 'Message' })
    await field.fill('say I have waited.')
    await field.press('Enter')
    await expect(field).toHaveValue('')
    const [{ id }] = await askElsewhere(phone, 'conversation.list')
    await phone.request.post('/trpc/conversation.delete', { data: { json: { id } } })
    await expect(field).toHaveValue('say I have waited.')
    expect(computer.engine.turns).toHaveLength(1)
    await field.press('Enter')
    await expect(conversation(phone).getByText('I have waited.', { exact: true })).toBeVisible()
  })
})

test('a run on a computer that was closed can be stopped, and the next question goes to the service', {
  tag: '@phone-only',
}, async ({ page: phone, desktop }) => {
  await startRun(phone)
  await desktop.close()
  await expect(location(phone)).toBeHidden()
  await stop(phone).click()
  await expect(stop(phone)).toBeHidden()
  await ask(phone, 'Are you there?')
  await phone.getByRole('button', { name: 'Use cloud AI' }).click()
  await phone.getByRole('button', { name: 'Send' }).last().click()
  await expect(conversation(phone).getByText(/demo model/)).toBeVisible()
  await phone.reload()
  await phone.getByRole('button', { name: 'More' }).last().click()
  await phone.getByRole('button', { name: 'Conversations' }).first().click()
  await phone.getByRole('button', { name: /^say I begin/ }).click()
  await expect(conversation(phone).getByText('I begin.', { exact: true })).toBeVisible()
  await expect(stop(phone)).toBeHidden()
  await ask(phone, 'Hello')
  await expect(conversation(phone).getByText('Hello', { exact: true })).toBeVisible()
})

test('without a computer, one small request follows the notes', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const requests: string[] = []
  page.on('request', (request) => requests.push(request.url()))
  // It waits for an idle browser, which a busy machine has late.
  const asked = page.waitForRequest(/desktopDevice\.list/)
  await page.goto('/', { waitUntil: 'networkidle' })
  await asked
  const ofNotes = requests.findIndex((url) => url.includes('note.list'))
  const ofAgents = requests.filter((url) => /desktopDevice|agentRun|agentToken|startRelay/.test(url))
  expect(ofAgents).toEqual([expect.stringContaining('desktopDevice.list')])
  expect(requests.indexOf(ofAgents[0] ?? '')).toBeGreaterThan(ofNotes)
})
