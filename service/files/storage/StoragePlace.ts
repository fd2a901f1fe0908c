import type { Readable } from 'node:stream'

export interface StoredContent {
  size: number
  /** `start` and `end` are inclusive. */
  open(range: { start: number; end: number }): Promise<Readable>
}

/** Where files lie: a folder of this machine or an object store. Names are generated and hold no path. */
export interface StoragePlace {
  /** Moves a local file into this place. */
  take(path: string, name: string): Promise<void>
  copy(name: string, copyName: string): Promise<void>
  /** Returns undefined if the file doesn't exist. */
  find(name: string): Promise<StoredContent | undefined>
  /** Does nothing if the file doesn't exist. */
  remove(name: string): Promise<void>
  /** The path of a file on this machine. Undefined for an object store. */
  pathOf?(name: string): string
}
