import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const windowless = 'chromium-headless-shell'
const names = [windowless, 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/** The others render the menus of their own address bar for each page, and journeys take twice as long. */
export const isWindowless = (path = '') => path.endsWith(windowless)

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The browser for the tests: the setting CHROMIUM, else the first one on PATH. */
export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram)
}

export const chromiumLaunch = () => ({
  executablePath: findChromium(),
  // Most people have scrollbars that take room.
  ignoreDefaultArgs: ['--hide-scrollbars'],
  // Without these switches Chromium contacts its vendor's hosts at every start.
  args: [
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    '--no-first-run',
    '--disable-quic',
  ],
})
