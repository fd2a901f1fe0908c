import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { freePort } from './testService.ts'

export type ServiceProcess = Awaited<ReturnType<typeof startProcess>>

/** Starts a service in a process of its own, for requests that could end this one. */
export async function startProcess() {
  const dataFolder = mkdtempSync(join(tmpdir(), 'quenzo-process-'))
  const port = await freePort()
  const service = spawn(process.execPath, [join(import.meta.dirname, 'main.ts')], {
    env: {
      PORT: String(port),
      QUENZO_DATA: dataFolder,
      QUENZO_DEMO_MODEL: '1',
      QUENZO_SIGN_INS_PER_MINUTE: '0',
    },
    // With a channel, it ends when this process does.
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
  await once(service, 'message')
  return {
    origin: `http://localhost:${port}`,
    dataFolder,
    async end() {
      const isOver = service.exitCode !== null || service.signalCode !== null || once(service, 'exit')
      service.kill('SIGKILL')
      await isOver
      rmSync(dataFolder, { recursive: true, force: true })
    },
    /** Seconds of work so far. */
    workingTime() {
      if (process.platform !== 'linux') return performance.now() / 1000
      const stat = readFileSync(`/proc/${service.pid}/task/${service.pid}/stat`, 'utf8')
      const [, fields = ''] = stat.split(') ')
      const [user = 0, system = 0] = fields.split(' ').slice(11, 13).map(Number)
      return (user + system) / 100
    },
    /** Megabytes at the worst moment, which only Linux remembers. */
    peakMemory() {
      if (process.platform !== 'linux') return 0
      const [, kilobytes] = /VmHWM:\s*(\d+)/.exec(readFileSync(`/proc/${service.pid}/status`, 'utf8')) ?? []
      return Number(kilobytes) / 1000
    },
  }
}
