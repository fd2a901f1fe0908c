import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { openDatabase } from './openDatabase.ts'

const writeMail = "INSERT INTO outbox (recipient, subject, text, createdAt) VALUES ('a', 'b', 'c', 0)"

test('a transaction that reads first can still write when another process writes meanwhile', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-database-'))
  const database = openDatabase(folder)
  const other = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  await database.transaction().execute(async (transaction) => {
    await transaction.selectFrom('outbox').selectAll().execute()
    expect(() => other.exec(writeMail)).toThrow('locked')
    await transaction
      .insertInto('outbox')
      .values({ recipient: 'd', subject: 'e', text: 'f', createdAt: 0 })
      .execute()
  })
  other.exec(writeMail)
  other.close()
  expect(await database.selectFrom('outbox').select('recipient').execute()).toHaveLength(2)
  await database.destroy()
  rmSync(folder, { recursive: true })
})
