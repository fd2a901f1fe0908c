import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { expect, onTestFinished, test } from 'vitest'
import { freePort } from '../service/testService.ts'

/** Each process of Node writes its id first. */
const NODE_OPTIONS = '--import=data:text/javascript,console.log(process.pid)'

function startOn(port: number, QUENZO_DATA = mkdtempSync(join(tmpdir(), 'quenzo-running-'))) {
  const parent = spawn(process.execPath, [join(import.meta.dirname, 'keepRunning.ts')], {
    env: { PORT: String(port), QUENZO_DATA, NODE_OPTIONS },
    stdio: ['ignore', 'pipe', 'ignore'],
  })
  onTestFinished(() => {
    parent.kill('SIGKILL')
    rmSync(QUENZO_DATA, { recursive: true, force: true })
  })
  const lines = createInterface(parent.stdout)[Symbol.asyncIterator]()
  return { parent, dataFolder: QUENZO_DATA, nextLine: async () => (await lines.next()).value }
}

test('a service that has crashed starts again, and ends with its parent process', async () => {
  const port = await freePort()
  const { parent, nextLine } = startOn(port)
  expect(await nextLine()).toBe(String(parent.pid))
  const first = Number(await nextLine())
  expect(await nextLine()).toContain('Quenzo is ready')
  process.kill(first, 'SIGKILL')
  const second = Number(await nextLine())
  expect(await nextLine()).toContain('Quenzo is ready')

  // Nothing would change by another try.
  expect(await once(startOn(port).parent, 'exit')).toEqual([1, null])

  parent.kill('SIGTERM')
  expect(await once(parent, 'exit')).toEqual([0, null])
  expect(() => process.kill(second, 0)).toThrow('ESRCH')
})

test("only one service at a time uses a data folder, since two would delete each other's files", async () => {
  const first = startOn(await freePort())
  while (!(await first.nextLine())?.includes('Quenzo is ready'));
  const second = startOn(await freePort(), first.dataFolder)
  while (!(await second.nextLine())?.includes('Another service uses the folder'));
  first.parent.kill('SIGTERM')
  expect(await second.nextLine()).toContain('Quenzo is ready')
})
