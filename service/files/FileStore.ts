import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync } from 'node:fs'
import { access, link, readdir, rename, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { shrinkPicture } from './shrinkPicture.ts'

/** Only the file extension is kept: it indicates the type, and can't contain a path. */
const plainEnding = (name: string) => /\.\w{1,10}$/.exec(name)?.[0].toLowerCase() ?? ''

/** Milliseconds. Compared with the ctime, because a hard link keeps the mtime of its original. */
const abandonedAfter = 3_600_000

const isAbandoned = async (path: string) =>
  Date.now() - ((await stat(path).catch(() => undefined))?.ctimeMs ?? Infinity) > abandonedAfter

/** Stores file contents under generated names. User-supplied names never become paths. */
export class FileStore {
  readonly #files: string
  readonly #arriving: string
  readonly #thumbnails: string
  readonly #shrinking = new Map<string, Promise<boolean>>()

  constructor(dataFolder: string) {
    this.#files = join(dataFolder, 'files')
    this.#arriving = join(dataFolder, 'files', 'arriving')
    this.#thumbnails = join(dataFolder, 'thumbnails')
    mkdirSync(this.#arriving, { recursive: true })
    mkdirSync(this.#thumbnails, { recursive: true })
  }

  /**
   * Removes partial uploads and files without a database row, which a crash leaves behind. Skips recent files, whose
   * row may follow.
   */
  async clearAway(findKnown: (names: string[]) => Promise<Set<string>>) {
    const arriving = await readdir(this.#arriving)
    for (const name of arriving) {
      if (await isAbandoned(join(this.#arriving, name))) await rm(join(this.#arriving, name), { force: true })
    }
    const stored = (await readdir(this.#files)).filter((name) => name !== basename(this.#arriving))
    const known = await findKnown(stored)
    for (const name of stored) {
      if (!known.has(name) && (await isAbandoned(this.pathOf(name)))) await this.remove(name)
    }
  }

  /** Stores the content and returns its generated name. A failed upload leaves no file. */
  async save(content: Readable, givenName: string): Promise<string> {
    const storedAs = `${randomUUID()}${plainEnding(givenName)}`
    const arriving = join(this.#arriving, storedAs)
    try {
      await pipeline(content, createWriteStream(arriving))
      await rename(arriving, this.pathOf(storedAs))
    } catch (error) {
      await rm(arriving, { force: true })
      throw error
    }
    return storedAs
  }

  /** Moves a local file into the store, under a name in the format of `save`. */
  async adopt(path: string, storedAs: string) {
    await rename(path, this.pathOf(storedAs))
  }

  /** Creates a hard link and returns its name. The content is stored once until both are removed. */
  async duplicate(storedAs: string): Promise<string> {
    const copy = `${randomUUID()}${plainEnding(storedAs)}`
    await link(this.pathOf(storedAs), this.pathOf(copy))
    return copy
  }

  pathOf(storedAs: string): string {
    return join(this.#files, storedAs)
  }

  /** Returns the path of a thumbnail, created on first use, or undefined if that fails. */
  async thumbnailOf(storedAs: string): Promise<string | undefined> {
    const thumbnail = join(this.#thumbnails, `${storedAs}.webp`)
    const made = await access(thumbnail).then(
      () => true,
      () => this.#shrink(storedAs, thumbnail),
    )
    return made ? thumbnail : undefined
  }

  async remove(storedAs: string) {
    await this.#shrinking.get(storedAs)
    await rm(this.pathOf(storedAs), { force: true })
    await rm(join(this.#thumbnails, `${storedAs}.webp`), { force: true })
  }

  /** Deduplicates concurrent requests for the same thumbnail. */
  #shrink(storedAs: string, thumbnail: string): Promise<boolean> {
    const running =
      this.#shrinking.get(storedAs) ??
      shrinkPicture(this.pathOf(storedAs), thumbnail).finally(() => this.#shrinking.delete(storedAs))
    this.#shrinking.set(storedAs, running)
    return running
  }
}
