import type { Readable } from 'node:stream'

/** A file of an archive. Its path never becomes one on this machine. */
export interface ArchiveFile {
  /** Without the folder that is around everything. */
  path: string
  size: number
  crc32: number
  modifiedAt: Date
  /** The comment of its entry, in which an export keeps what the text cannot say. */
  comment: string
  open: () => Promise<Readable>
}

/** What is wrong with an archive, as the code that the job keeps. */
export class ImportRefused extends Error {
  readonly code: string

  constructor(code: string) {
    super(code)
    this.code = code
  }
}

export const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/** "" for a file outside all folders. */
export const folderOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

/** Without the dot, in lower case; "" if there is none. */
export const endingOf = (path: string) => /[^/]\.(\w{1,10})$/.exec(path)?.[1]?.toLowerCase() ?? ''

export const withoutEnding = (name: string) => name.replace(/(?<=[^/])\.\w{1,10}$/, '')
