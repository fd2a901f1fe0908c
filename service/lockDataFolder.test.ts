import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'

const folder = mkdtempSync(join(tmpdir(), 'quenzo-full-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** Runs commands in which `folder` is a small disk of its own. */
const onSmallDisk = (commands: string, ...values: string[]) =>
  spawnSync(
    'unshare',
    [
      '--map-root-user',
      '--mount',
      'sh',
      '-ec',
      `mount -t tmpfs -o size=48m none "$0"\n${commands}`,
      folder,
      ...values,
    ],
    { env: { ...process.env, QUENZO_DATA: folder }, encoding: 'utf8' },
  )

const open = `
  import { openDatabase } from './service/database/openDatabase.ts'
  import { lockDataFolder } from './service/lockDataFolder.ts'
  import { readProgramSettings } from './service/readProgramSettings.ts'
  const { dataFolder } = readProgramSettings()
  lockDataFolder(dataFolder, 'npm start')
  await openDatabase(dataFolder).destroy()
`

test.skipIf(onSmallDisk('').status !== 0)('the service starts when the disk has no byte free', () => {
  const commands = `
    "$1" --input-type=module --eval "$2"
    cat /dev/zero > "$0/other" 2>/dev/null || "$1" --input-type=module --eval "$2"
    stat --format=%s "$0/reserve"
  `
  const { stdout, stderr } = onSmallDisk(commands, process.execPath, open)
  expect(stderr).toBe('')
  expect(Number(stdout)).toBeGreaterThan(8_000_000)
})
