import { spawnSync } from 'node:child_process'
import { findChromium } from './chromium.ts'

const succeeds = (command: string) => spawnSync(command, { shell: true, stdio: 'ignore' }).status === 0

/** Installs Chromium if it is missing and the user may do so, else says how to install it. */
export function requireChromium() {
  if (findChromium()) return
  if (process.getuid?.() === 0 && succeeds('apt-get --version')) {
    console.log('Installing Chromium for the tests …')
    if (succeeds('apt-get update && apt-get install -y --no-install-recommends chromium fonts-noto-cjk'))
      return
  }
  console.error(
    'The tests need Chromium. Install it, or name its program: CHROMIUM=/path/to/chromium npm test',
  )
  process.exit(1)
}
