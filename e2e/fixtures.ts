import { mkdtempSync, rmSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, expect, type Page } from '@playwright/test'
import { plainPasswords } from '../service/accounts/plainPasswords.ts'
import { createService } from '../service/createService.ts'
import { pageFiles } from '../service/http/pageFiles.ts'
import { readSettings, type Settings } from '../service/settings.ts'

interface RunningService {
  origin: string
  dataFolder: string
  /** Starts it again with the files of another build. */
  update: (build: string) => Promise<void>
}

interface WorkerOptions {
  /** Overrides of the service's default settings. */
  serviceSettings: Partial<Settings>
  service: RunningService
}

interface PageOptions {
  /** Console errors that the journey provokes. The browser logs every refused request as one.
   * One pattern at most: the runner takes a second entry for the options of the fixture. */
  expectedErrors: [] | [RegExp]
}

const listen = (server: Server, port: number) =>
  new Promise<number>((resolve) => {
    server.listen(port, () => resolve((server.address() as AddressInfo).port))
  })

const close = (server: Server) =>
  new Promise((resolve) => {
    server.close(resolve)
    server.closeAllConnections()
  })

/** For programs whose port must be known before they start. */
export async function freePort(): Promise<number> {
  const probe = createServer()
  const port = await listen(probe, 0)
  await close(probe)
  return port
}

/** Returns a list that gets the errors of a page. */
export function errorsOf(page: Page): string[] {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error)))
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(`${message.text()} ${message.location().url}`)
  })
  return errors
}

/** Each worker has its own service with an empty data folder. */
export const test = base.extend<PageOptions, WorkerOptions>({
  serviceSettings: [{}, { option: true, scope: 'worker' }],
  expectedErrors: [[], { option: true }],

  service: [
    async ({ serviceSettings }, use) => {
      const port = await freePort()
      const origin = `http://localhost:${port}`
      const dataFolder = mkdtempSync(join(tmpdir(), 'quenzo-journey-'))
      // Journeys sign in far more often than people do.
      const settings = { ...readSettings({}), port, dataFolder, publicOrigin: origin, signInsPerMinute: 0 }
      async function start(build = 'dist') {
        const files = pageFiles(build, origin)
        const server = await createService({ ...settings, ...serviceSettings }, files, plainPasswords)
        await listen(server, port)
        return server
      }
      let server = await start()
      async function update(build: string) {
        await close(server)
        server = await start(build)
      }
      await use({ origin, dataFolder, update })
      await close(server)
      rmSync(dataFolder, { recursive: true, force: true })
    },
    { scope: 'worker' },
  ],

  baseURL: ({ service }, use) => use(service.origin),

  context: async ({ context }, use) => {
    // Journeys of a worker share it (`reuseContext`). What they leave is removed, but for this, pressed buttons of the mouse and
    // what their devtools sessions have changed.
    await context.setOffline(false)
    await context.clearPermissions()
    await use(context)
  },

  page: async ({ page, expectedErrors }, use) => {
    const errors = errorsOf(page)
    await use(page)
    expect(errors.filter((text) => !expectedErrors.some((expected) => expected.test(text)))).toEqual([])
  },
})

export { expect }
