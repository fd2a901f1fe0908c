import { randomUUID } from 'node:crypto'
import { createReadStream, mkdirSync } from 'node:fs'
import { rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Keeps the bytes of people's files. A file's own name never becomes a path here. */
export class FileStore {
  readonly folder: string

  constructor(dataFolder: string) {
    this.folder = join(dataFolder, 'files')
    mkdirSync(this.folder, { recursive: true })
  }

  /** Stores the bytes under a generated name and answers it. */
  async save(bytes: Uint8Array): Promise<string> {
    const storedAs = randomUUID()
    await writeFile(join(this.folder, storedAs), bytes)
    return storedAs
  }

  read(storedAs: string, range?: { start: number; end: number }) {
    return createReadStream(join(this.folder, storedAs), range)
  }

  async remove(storedAs: string) {
    await rm(join(this.folder, storedAs), { force: true })
  }
}
