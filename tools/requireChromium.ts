import { spawnSync } from 'node:child_process'
import { findChromium, isWindowless } from './chromium.ts'

const succeeds = (command: string) => spawnSync(command, { shell: true, stdio: 'ignore' }).status === 0

const install = (name: string) =>
  succeeds(`apt-get update && apt-get install -y --no-install-recommends ${name} fonts-noto-cjk`)

/** Installs the quick Chromium without a window where the user may do so, else takes any, or says how to install one. */
export function requireChromium() {
  const found = findChromium()
  if (process.env.CHROMIUM || isWindowless(found)) return
  if (process.getuid?.() === 0 && succeeds('apt-get --version')) {
    console.log('Installing Chromium for the tests …')
    if (install('chromium-headless-shell') || found || install('chromium')) return
  }
  if (found) return
  console.error(
    'The tests need Chromium. Install it, or name its program: CHROMIUM=/path/to/chromium npm test',
  )
  process.exit(1)
}
