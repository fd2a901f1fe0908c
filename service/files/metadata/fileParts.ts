import { buffer } from 'node:stream/consumers'
import type { StoredContent } from '../storage/StoragePlace.ts'

/** A part of a file that others get as zeros, after these bytes. */
export interface Patch {
  from: number
  to: number
  bytes?: Buffer
}

export interface FileParts {
  size: number
  /** Returns less at the end of the file. */
  read: (at: number, length: number) => Promise<Buffer>
}

/** Bytes. Object stores need a request for each. */
const shortestRead = 65_536
const longestRead = 1_048_576

export function partsOf({ size, open }: StoredContent): FileParts {
  let known = Buffer.alloc(0)
  let start = 0
  return {
    size,
    async read(at, length) {
      if (at >= size) return Buffer.alloc(0)
      if (at < start || at + length > start + known.length) {
        // Twice as much each time.
        const wanted = Math.max(length, shortestRead, Math.min(at, longestRead))
        known = await buffer(await open({ start: at, end: Math.min(at + wanted, size) - 1 }))
        start = at
      }
      return known.subarray(at - start, at - start + length)
    },
  }
}
