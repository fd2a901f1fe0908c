import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { fillDisk } from '../testFullDisk.ts'
import { withDiskReserve } from './diskReserve.ts'
import { type Database, openDatabase } from './openDatabase.ts'
import { readDataFolder } from './readDataFolder.ts'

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

test('other accounts of the machine read nothing, and nobody what was deleted', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-database-'))
  const dataFolder = join(folder, 'data')
  mkdirSync(dataFolder, { mode: 0o755 })
  const database = openDatabase(dataFolder)
  expect(statSync(dataFolder).mode & 0o777).toBe(0o700)
  const letter = { recipient: 'a', subject: 'b', text: 'a secret link', createdAt: 0 }
  await database.insertInto('outbox').values(letter).execute()
  await database.deleteFrom('outbox').execute()
  await database.destroy()
  expect(readFileSync(join(dataFolder, 'quenzo.sqlite')).includes(letter.text)).toBe(false)
  rmSync(folder, { recursive: true })
})

test('on a full disk, only deletions can write, and what was reserved for them is reserved again', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-database-'))
  const database = openDatabase(folder)
  const isReserved = () => existsSync(join(folder, 'reserve'))
  expect(isReserved()).toBe(true)

  fillDisk()
  const write = (transaction: Database) =>
    transaction
      .insertInto('outbox')
      .values({ recipient: 'a', subject: 'b', text: 'c', createdAt: 0 })
      .execute()
  await expect(write(database)).rejects.toThrow('disk is full')
  await withDiskReserve(() =>
    database.transaction().execute(async (transaction) => {
      await write(transaction)
      expect(isReserved()).toBe(false)
    }),
  )
  expect(isReserved()).toBe(true)
  await database.destroy()
  rmSync(folder, { recursive: true })
})

test('a damaged database is named, with what helps', () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-database-'))
  writeFileSync(join(folder, 'quenzo.sqlite'), 'no database'.repeat(1000))
  const words = `The database in ${folder} is damaged. Restore the whole folder from a backup`
  expect(() => readDataFolder(folder, 'PRAGMA user_version')).toThrow(words)
  expect(() => openDatabase(folder)).toThrow(words)
  rmSync(folder, { recursive: true })
})
