import { rmSync, statfsSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Bytes. SQLite needs disk space even to delete rows. */
const size = 8 * 2 ** 20

const fileIn = (dataFolder: string) => join(dataFolder, 'reserve')

/** Reserves disk space, unless the disk is almost full. */
export function fillDiskReserve(dataFolder: string) {
  const { bavail, bsize } = statfsSync(dataFolder)
  if (bavail * bsize < 4 * size) return
  try {
    writeFileSync(fileIn(dataFolder), Buffer.alloc(size), { flag: 'wx' })
  } catch {
    // It exists.
  }
}

/** Frees the reserved space, so that users can delete notes when the disk is full. */
export const releaseDiskReserve = (dataFolder: string) => rmSync(fileIn(dataFolder), { force: true })

/** Whether SQLite has failed for lack of disk space. */
export const isDiskFull = (error: unknown) =>
  error instanceof Error && 'errcode' in error && error.errcode === 13
