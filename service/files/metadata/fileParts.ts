import { buffer } from 'node:stream/consumers'
import { setImmediate } from 'node:timers/promises'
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
  /** Returns as much as is in memory from there on, and at least two bytes if the file has them. */
  readOn: (at: number) => Promise<Buffer>
}

/** Bytes. Object stores need a request for each. */
const shortestRead = 65_536
const longestRead = 1_048_576

/** Photos need some hundred, long films some thousand. A file made for it could ask for billions. */
const mostReads = 100_000

export function partsOf({ size, open }: StoredContent): FileParts {
  let known = Buffer.alloc(0)
  let start = 0
  let reads = 0

  async function load(at: number, length: number, wanted: number): Promise<Buffer> {
    if (++reads > mostReads) throw new RangeError('The file has too many parts')
    // Reading from memory never lets others have their turn.
    if (reads % 1000 === 0) await setImmediate()
    if (at >= size) return Buffer.alloc(0)
    if (at < start || Math.min(at + length, size) > start + known.length) {
      known = await buffer(await open({ start: at, end: Math.min(at + Math.max(length, wanted), size) - 1 }))
      start = at
    }
    return known.subarray(at - start)
  }

  return {
    size,
    read: async (at, length) => (await load(at, length, shortestRead)).subarray(0, length),
    readOn: (at) => load(at, 2, longestRead),
  }
}
