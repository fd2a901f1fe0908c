import { mkdirSync } from 'node:fs'
import { link, open, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import type { StoragePlace, StoredContent } from './StoragePlace.ts'

export function folderPlace(folder: string) {
  mkdirSync(folder, { recursive: true })
  const pathOf = (name: string) => join(folder, name)
  return {
    pathOf,
    take: (path, name) => rename(path, pathOf(name)),
    // A hard link: the content is stored once until both are removed.
    copy: (name, copyName) => link(pathOf(name), pathOf(copyName)),
    find: (name) => findOnDisk(pathOf(name)),
    remove: (name) => rm(pathOf(name), { force: true }),
  } satisfies StoragePlace
}

export async function findOnDisk(path: string): Promise<StoredContent | undefined> {
  const size = (await stat(path).catch(() => undefined))?.size
  if (size === undefined) return undefined
  // Opened first: what can't be read, as after a backup was restored by another user, is an error and no answer that breaks off.
  return { size, open: async (range) => (await open(path)).createReadStream(range) }
}
