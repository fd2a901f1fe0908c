import { closeSync, mkdirSync, openSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { freeSpace } from '../database/diskReserve.ts'

/** Stores uploaded archives until their import ends. */
export class ImportFolder {
  readonly #folder: string

  constructor(dataFolder: string) {
    this.#folder = join(dataFolder, 'imports')
    mkdirSync(this.#folder, { recursive: true })
  }

  /** Bytes that one archive may take. The other half is for what it unpacks to, and for everybody else. */
  room = () => Math.floor(freeSpace(this.#folder) / 2)

  archiveOf = (jobId: string) => join(this.#folder, jobId, 'archive')

  /** Temporary folder for unpacked files. */
  unpackedOf = (jobId: string) => join(this.#folder, jobId, 'unpacked')

  create(jobId: string) {
    mkdirSync(this.unpackedOf(jobId), { recursive: true })
    closeSync(openSync(this.archiveOf(jobId), 'a'))
  }

  remove = (jobId: string) => rm(join(this.#folder, jobId), { recursive: true, force: true })

  /** Ids of jobs with a folder. */
  jobs = () => readdir(this.#folder)
}
