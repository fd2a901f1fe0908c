import { spawnSync } from 'node:child_process'
import { join } from 'node:path'

// In a process of its own, because the bundler would stay in memory.
const { status } = spawnSync(process.execPath, [join(import.meta.dirname, 'prepareStart.ts')], {
  stdio: 'inherit',
})
if (status === 0) await import('./keepRunning.ts')
else process.exitCode = status ?? 1
