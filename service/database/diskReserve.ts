import { AsyncLocalStorage } from 'node:async_hooks'
import { existsSync, rmSync, statfsSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { DatabaseSync } from 'node:sqlite'

/** Bytes. SQLite needs disk space even to delete rows. */
const size = 8 * 2 ** 20

const fileIn = (dataFolder: string) => join(dataFolder, 'reserve')

/** In bytes. */
export function freeSpace(dataFolder: string): number {
  const { bavail, bsize } = statfsSync(dataFolder)
  return bavail * bsize
}

function fill(dataFolder: string) {
  try {
    writeFileSync(fileIn(dataFolder), Buffer.alloc(size))
  } catch {
    // It is as large as the disk allows.
  }
}

/** Reserves disk space, unless the disk is almost full. */
export function fillDiskReserve(dataFolder: string) {
  const isFilled = statSync(fileIn(dataFolder), { throwIfNoEntry: false })?.size === size
  if (!isFilled && freeSpace(dataFolder) > 4 * size) fill(dataFolder)
}

/** Lets `open` use the reserved space when the disk is full: SQLite needs disk space even to open a database. */
export function openWithReserve<Result>(dataFolder: string, open: () => Result): Result {
  const isNeeded = existsSync(fileIn(dataFolder)) && freeSpace(dataFolder) < size
  if (!isNeeded) return open()
  rmSync(fileIn(dataFolder), { force: true })
  try {
    return open()
  } finally {
    fill(dataFolder)
  }
}

const entitled = new AsyncLocalStorage<boolean>()

/** Lets what `run` writes into the database use the reserved space when the disk is full, so that people can delete something. */
export const withDiskReserve = <Result>(run: () => Result): Result => entitled.run(true, run)

/** For what a deletion starts, but is none itself. */
export const withoutDiskReserve = <Result>(run: () => Result): Result => entitled.run(false, run)

const growing = /^(?:insert|replace|update)/i

/**
 * Returns what runs the statements of the database. When the disk is almost full, only those that are entitled to it may write,
 * and get the reserved space until their transaction ends: others would use it up.
 */
export function guardDisk(database: DatabaseSync, dataFolder: string) {
  const freePages = database.prepare(
    'SELECT freelist_count * page_size AS bytes FROM pragma_freelist_count, pragma_page_size',
  )
  let isReleased = false

  return <Result>(sql: string, run: () => Result): Result => {
    const isEntitled = entitled.getStore()
    const isFull = (isEntitled || growing.test(sql)) && freeSpace(dataFolder) < size
    if (isFull && isEntitled) {
      rmSync(fileIn(dataFolder), { force: true })
      isReleased = true
    } else if (isFull && Number(freePages.get()?.bytes) < size) {
      throw Object.assign(new Error('The disk is full'), { errcode: diskFull })
    }
    try {
      return run()
    } finally {
      if (isReleased && !database.isTransaction) {
        fill(dataFolder)
        isReleased = false
      }
    }
  }
}

/** SQLite's own code for it. */
const diskFull = 13

/** Whether the database or a file could not be written for lack of disk space. */
export const isDiskFull = (error: unknown) =>
  error instanceof Error &&
  (('errcode' in error && error.errcode === diskFull) ||
    ('code' in error && ['ENOSPC', 'EDQUOT'].includes(String(error.code))))
