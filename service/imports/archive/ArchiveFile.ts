import type { Readable } from 'node:stream'
import type { OldEncodings } from './decodeText.ts'

/** An archive entry. Its path is never used on disk. */
export interface ArchiveFile {
  /** Without the archive's root folder. */
  path: string
  size: number
  crc32: number
  modifiedAt: Date
  /** The entry's zip comment, in which exports store metadata. */
  comment: string
  oldEncodings: () => Promise<OldEncodings>
  open: () => Promise<Readable>
}

/** An invalid archive, with the error code for the job. */
export class ImportRefused extends Error {
  readonly code: string

  constructor(code: string) {
    super(code)
    this.code = code
  }
}

export const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/** Returns "" for files at the root. */
export const folderOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

/** Lower case, without the dot; "" if there is none. */
export const endingOf = (path: string) => /[^/]\.(\w{1,10})$/.exec(path)?.[1]?.toLowerCase() ?? ''

export const withoutEnding = (name: string) => name.replace(/(?<=[^/])\.\w{1,10}$/, '')
