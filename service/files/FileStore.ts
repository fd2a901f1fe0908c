import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync } from 'node:fs'
import { access, link, readdir, rename, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { shrinkPicture } from './shrinkPicture.ts'

/** The ending alone survives of a given name: pages tell a file's kind by it, and it cannot lead anywhere. */
const plainEnding = (name: string) => /\.\w{1,10}$/.exec(name)?.[0].toLowerCase() ?? ''

/** Milliseconds. Not the time of the last write: a copy of a file has that of its original. */
const abandonedAfter = 3_600_000

const isAbandoned = async (path: string) =>
  Date.now() - ((await stat(path).catch(() => undefined))?.ctimeMs ?? Infinity) > abandonedAfter

/** Keeps the bytes of people's files. A file's own name never becomes a path here. */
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
   * Removes what a crash has left behind: half uploads, and files that the database does not know. Recent files may still
   * arrive there.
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

  /** Stores the content under a generated name and answers it; content that breaks off leaves nothing. */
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

  /** Takes over a file of this machine under a name that `save` could have given it. */
  async adopt(path: string, storedAs: string) {
    await rename(path, this.pathOf(storedAs))
  }

  /** Returns the name of a second file with the same bytes. They take up space once, until both are removed. */
  async duplicate(storedAs: string): Promise<string> {
    const copy = `${randomUUID()}${plainEnding(storedAs)}`
    await link(this.pathOf(storedAs), this.pathOf(copy))
    return copy
  }

  pathOf(storedAs: string): string {
    return join(this.#files, storedAs)
  }

  /** A small copy of a picture, made when it is first asked for; undefined when none can be made. */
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

  /** A feed asks for the same new picture several times at once: one answer serves them all. */
  #shrink(storedAs: string, thumbnail: string): Promise<boolean> {
    const running =
      this.#shrinking.get(storedAs) ??
      shrinkPicture(this.pathOf(storedAs), thumbnail).finally(() => this.#shrinking.delete(storedAs))
    this.#shrinking.set(storedAs, running)
    return running
  }
}
