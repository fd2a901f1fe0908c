import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { afterAll, beforeAll, expect, test } from 'vitest'

const QUENZO_DATA = mkdtempSync(join(tmpdir(), 'quenzo-newer-'))

beforeAll(() => {
  const database = new DatabaseSync(join(QUENZO_DATA, 'quenzo.sqlite'))
  database.exec('PRAGMA user_version = 9999')
  database.close()
})
afterAll(() => rmSync(QUENZO_DATA, { recursive: true }))

test.each(['service/main.ts', 'tools/admin.ts', 'tools/marketplace.ts', 'tools/outbox.ts'])(
  '%s only says that the data folder is from a newer version',
  (program) => {
    const { stderr, status } = spawnSync(process.execPath, [program, 'withdraw', 'user'], {
      env: { QUENZO_DATA },
      encoding: 'utf8',
    })
    expect(stderr).toMatch(/^This data folder was written by a newer version .*\n$/)
    expect(status).toBe(1)
  },
)
