import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync } from 'node:fs'
import { readdir, rm, stat, utimes } from 'node:fs/promises'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { Database } from '../database/openDatabase.ts'
import { isAnimated, shrinkPicture, thumbnailSize } from './shrinkPicture.ts'
import { folderPlace } from './storage/folderPlace.ts'
import type { StoredContent } from './storage/StoragePlace.ts'
import { StoragePlaces } from './storage/StoragePlaces.ts'

/** Only the file extension is kept: it indicates the type, and can't contain a path. */
const plainEnding = (name: string) => /\.\w{1,10}$/.exec(name)?.[0].toLowerCase() ?? ''

/** Milliseconds. A film takes hours into an object store over a slow line. */
const abandonedAfter = 86_400_000
const forgottenAfter = 30 * 86_400_000

/** Since when a file lies there, by its ctime: a hard link keeps the mtime of its original. */
const liesLongerThan = async (time: number, path: string) =>
  Date.now() - ((await stat(path).catch(() => undefined))?.ctimeMs ?? Infinity) > time

const coverName = (storedAs: string) => `${storedAs}.cover.webp`

/** Smaller copies of pictures, with their endings and sizes in pixels. */
const copies = {
  /** Covers the largest tile of the feed on high-density displays. */
  thumbnail: { ending: '.webp', size: thumbnailSize },
  /** For readers of a page. The height is free: long screenshots stay legible. */
  page: { ending: '.page.webp', size: { width: 1600 } },
  /** For messengers that show a link. Some of them can't read WebP. */
  preview: { ending: '.preview.jpg', size: { width: 1200 } },
}
type PictureCopy = keyof typeof copies

/** After a power cut, a file may be there without its content. */
const exists = (path: string) =>
  stat(path).then(
    ({ size }) => size > 0,
    () => false,
  )

/** Stores file contents under generated names. User-supplied names never become paths. */
export class FileStore {
  readonly #places: StoragePlaces
  readonly #arriving: string
  /** Files that the database doesn't know. */
  readonly #unknown: ReturnType<typeof folderPlace>
  readonly #thumbnails: string
  readonly #making = new Map<string, Promise<boolean>>()

  constructor(database: Database, dataFolder: string) {
    this.#places = new StoragePlaces(database, dataFolder)
    this.#arriving = join(dataFolder, 'files', 'arriving')
    this.#unknown = folderPlace(join(dataFolder, 'files', 'unknown'))
    this.#thumbnails = join(dataFolder, 'thumbnails')
    mkdirSync(this.#arriving, { recursive: true })
    mkdirSync(this.#thumbnails, { recursive: true })
  }

  /**
   * Removes partial uploads, and sets files without a database row aside for a month: a crash leaves some behind, but with the
   * database of another backup, they are all that people have. Skips recent files, whose row may follow.
   */
  async clearAway(findKnown: (names: string[]) => Promise<Set<string>>) {
    const arriving = await readdir(this.#arriving)
    for (const name of arriving) {
      const path = join(this.#arriving, name)
      if (await liesLongerThan(abandonedAfter, path)) await rm(path, { force: true })
    }
    const { disk } = this.#places
    const unknown = await readdir(this.#unknown.pathOf(''))
    const entries = await readdir(disk.pathOf(''), { withFileTypes: true })
    const stored = entries.flatMap((entry) => (entry.isDirectory() ? [] : entry.name))
    const known = await findKnown([...unknown, ...stored])
    for (const name of unknown) {
      const path = this.#unknown.pathOf(name)
      if (known.has(name)) await disk.take(path, name)
      else if (await liesLongerThan(forgottenAfter, path)) {
        await this.#unknown.remove(name)
        await this.remove(name)
      }
    }
    for (const name of stored) {
      const path = disk.pathOf(name)
      if (!known.has(name) && (await liesLongerThan(abandonedAfter, path))) {
        await this.#unknown.take(path, name)
        // On some drives, a moved file keeps its ctime, and its month would be over.
        await utimes(this.#unknown.pathOf(name), new Date(), new Date())
      }
    }
    this.removeAll(await this.#places.findAbandoned(Date.now() - abandonedAfter))
  }

  /** Bytes that new files may take. */
  room = () => this.#places.room()

  /** Stores the content and returns its generated name. A failed upload leaves no file. */
  async save(content: Readable, givenName: string): Promise<string> {
    const storedAs = `${randomUUID()}${plainEnding(givenName)}`
    const arriving = join(this.#arriving, storedAs)
    try {
      // Its database row survives a power cut, and the sender has forgotten the content by then.
      await pipeline(content, createWriteStream(arriving, { flush: true }))
      await this.adopt(arriving, storedAs)
    } catch (error) {
      await rm(arriving, { force: true })
      throw error
    }
    return storedAs
  }

  /** Moves a local file into the store, under a name in the format of `save`. */
  async adopt(path: string, storedAs: string) {
    const place = await this.#places.enter(storedAs)
    await place.take(path, storedAs)
  }

  /** Returns the name of a copy, which is removed on its own. */
  async duplicate(storedAs: string): Promise<string> {
    const copy = `${randomUUID()}${plainEnding(storedAs)}`
    await this.#places.enterCopy(storedAs, copy)
    await (await this.#places.find(storedAs)).copy(storedAs, copy)
    return copy
  }

  /** Returns undefined if the file doesn't exist. */
  async find(storedAs: string): Promise<StoredContent | undefined> {
    return (await this.#places.find(storedAs)).find(storedAs)
  }

  /** Calls `use` with the path of the file, which is fetched for that time if it lies elsewhere. */
  async withPath<Result>(storedAs: string, use: (path: string) => Promise<Result>): Promise<Result> {
    const place = await this.#places.find(storedAs)
    if (place.pathOf) return use(place.pathOf(storedAs))
    const content = await place.find(storedAs)
    if (!content) throw new Error('The file storage has lost a file')
    const fetched = join(this.#arriving, `${randomUUID()}${plainEnding(storedAs)}`)
    try {
      await pipeline(await content.open({ start: 0, end: content.size - 1 }), createWriteStream(fetched))
      return await use(fetched)
    } finally {
      await rm(fetched, { force: true })
    }
  }

  /** Returns the path of a smaller copy, created on first use, or undefined if that fails. */
  copyOf(storedAs: string, kind: PictureCopy): Promise<string | undefined> {
    const { ending, size } = copies[kind]
    return this.#madeOnce(storedAs + ending, (copy) =>
      this.withPath(storedAs, async (path) => {
        // It would stand still.
        if (kind === 'page' && (await isAnimated(path))) return false
        return shrinkPicture(path, copy, size)
      }).catch(() => false),
    )
  }

  /** Returns the path of a song's cover, if `saveCover` has stored one. */
  async coverOf(storedAs: string): Promise<string | undefined> {
    const path = join(this.#thumbnails, coverName(storedAs))
    return (await exists(path)) ? path : undefined
  }

  /** Returns false if the picture can't be read. */
  async saveCover(storedAs: string, picture: Uint8Array): Promise<boolean> {
    return (await this.#madeOnce(coverName(storedAs), (path) => shrinkPicture(picture, path))) !== undefined
  }

  async remove(storedAs: string) {
    const smaller = Object.values(copies).map(({ ending }) => storedAs + ending)
    for (const name of [coverName(storedAs), ...smaller]) {
      await this.#making.get(name)
      await rm(join(this.#thumbnails, name), { force: true })
    }
    try {
      await (await this.#places.find(storedAs)).remove(storedAs)
      await this.#places.forget(storedAs)
    } catch (error) {
      // Removed by the next `clearAway`.
      console.error('A file could not be removed from its storage:', error)
    }
  }

  /**
   * Thousands take minutes in an object store, so nobody should wait for it. Never rejects. If the service ends meanwhile,
   * `clearAway` removes the others.
   */
  async removeAll(stored: { storedAs: string }[]) {
    // All at once would fill the memory, and hold up everybody.
    for (let from = 0; from < stored.length; from += 20) {
      const some = stored.slice(from, from + 20)
      await Promise.all(some.map(({ storedAs }) => this.remove(storedAs))).catch(console.error)
    }
  }

  /** Deduplicates concurrent requests for the same picture. */
  async #madeOnce(name: string, make: (path: string) => Promise<boolean>): Promise<string | undefined> {
    const path = join(this.#thumbnails, name)
    if (await exists(path)) return path
    const running = this.#making.get(name) ?? make(path).finally(() => this.#making.delete(name))
    this.#making.set(name, running)
    return (await running) ? path : undefined
  }
}
