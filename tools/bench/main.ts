// Runs the benchmarks one after the other, or only those named: npm run bench feed.
import { spawnSync } from 'node:child_process'

/** Milliseconds. The longest takes half of it on a quiet machine. */
const partTimeout = 20 * 60_000

const chosen = process.argv.slice(2)

const parts =
  chosen.length > 0
    ? chosen
    : ['feed', 'drawings', 'find', 'files', 'blog', 'walk', 'transfer', 'chat', 'editor']

// Each has a process of its own, so that one that fails or hangs takes no other with it.
for (const part of parts) {
  const program = `${import.meta.dirname}/${part}/main.ts`
  const { status, error } = spawnSync(process.execPath, [program], { stdio: 'inherit', timeout: partTimeout })
  if (status === 0) continue
  process.exitCode = 1
  if (error) console.error(`"${part}" has not ended: ${error.message}`)
}
