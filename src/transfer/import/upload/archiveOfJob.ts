import type { ImportJob } from '../../../contracts/transfer/importJob.ts'
import { deviceStorage } from '../../../platform/deviceStorage.ts'

const storageKey = (jobId: string) => `importArchive:${jobId}`

const traitsOf = ({ name, size, lastModified }: File) => JSON.stringify([name, size, lastModified])

export const rememberArchive = (jobId: string, file: File) =>
  void deviceStorage.set(storageKey(jobId), traitsOf(file))

export const forgetArchive = (jobId: string) => deviceStorage.remove(storageKey(jobId))

/**
 * Whether the file is the one whose upload was interrupted: parts of two archives would make a broken one. Other devices
 * only know its size.
 */
export function isArchiveOfJob({ id, archiveSize }: Pick<ImportJob, 'id' | 'archiveSize'>, file: File) {
  const traits = deviceStorage.get(storageKey(id))
  return traits ? traits === traitsOf(file) : file.size === Number(archiveSize)
}
