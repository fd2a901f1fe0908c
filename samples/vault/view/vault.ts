import type { SecretSharePayload } from '../../../src/contracts/publishing/secretShare.ts'
import { newId } from '../../sdk/newId.ts'
import { secrets, storage } from '../../sdk/view.ts'

export type Payload = SecretSharePayload

/** What the list knows of an entry. */
export interface Entry {
  id: string
  title?: string
  username?: string
  url?: string
  version: number
}

export interface Settings {
  /** Seconds. */
  hideAfter: number
  /** Characters of new passwords. */
  length: number
}

/** These until the user's own have been read: no entry waits for them. */
export const settings: Settings = { hideAfter: 30, length: 20 }

export const readSettings = async () =>
  Object.assign(settings, await storage.get<Partial<Settings>>('settings'))

/** A setting for each entry. Of two windows that change the pictures of several, one would replace what the other has stored. */
const pictureKey = (entryId: string) => `picture.${entryId}`

/** The id of an entry's picture. */
export async function pictureOf(entryId: string): Promise<string | undefined> {
  const assetId = await storage.get<string>(pictureKey(entryId))
  // Older versions have kept all in one setting.
  const others = assetId === null && (await storage.get<Record<string, string>>('pictures'))
  return assetId || (others ? others[entryId] : undefined)
}

/** An empty id also hides a picture that an older version has kept. */
export const setPicture = (entryId: string, assetId = '') => storage.set(pictureKey(entryId), assetId)

const blank: Payload = { username: '', password: '' }

/** `copied`: the entry was changed or deleted elsewhere, and what was typed here becomes a second one. */
export type SavingState = 'saving' | 'saved' | 'copied' | Error

export const hasCode = (error: unknown, ...codes: string[]) =>
  error instanceof Error && codes.includes(error.message)

/** Those that hold what they could not save, also once people have left their entries. */
const waiting = new Set<EntrySaver>()

/** Tries once more to save all that is left. */
export const saveWaiting = () => Promise.all([...waiting].map((saver) => saver.latestVersion()))

/** Milliseconds. */
const retryDelay = 30_000

/** Saves an entry after each letter, one version after the other. */
export class EntrySaver {
  id: string
  readonly #onState: (state: SavingState) => void
  /** 0 until the entry is there. */
  #version: number
  /** Not answered yet. Sent again before newer words: the service keeps it once, and the next version is certain. */
  #sent: Payload | undefined
  #unsaved: Payload | undefined
  #saving: Promise<void> | undefined
  #isDeleted = false
  #nextTry: ReturnType<typeof setTimeout> | undefined

  constructor(id: string, version: number, onState: (state: SavingState) => void) {
    this.id = id
    this.#version = version
    this.#onState = onState
    // The App is being closed, and won't hear any answer.
    addEventListener('pagehide', () => this.#saveLast())
    addEventListener('online', () => this.retry())
  }

  save(payload: Payload) {
    if (this.#isDeleted) return
    this.#unsaved = payload
    this.retry()
  }

  /** Creates the entry unless it is there: saved again without a change, one that was changed elsewhere would become two. */
  create(payload: Payload) {
    if (this.#version === 0) this.save(payload)
  }

  /** Sends what is not saved yet. */
  retry() {
    if (!this.#sent && !this.#unsaved) return
    this.#saving ??= this.#saveAll().finally(() => {
      this.#saving = undefined
    })
  }

  #saveLast() {
    const payloads = [this.#sent, this.#unsaved].filter((payload) => payload !== undefined)
    const [first] = payloads
    // Not blank: a page of an older version creates one more entry, and does not find this id.
    if (first && this.#version === 0) void secrets.create(first, this.id)
    const version = this.#version || 1
    for (const [index, payload] of payloads.entries()) {
      const isNewest = index === payloads.length - 1
      void secrets.update(this.id, payload, version + index, isNewest ? newId() : undefined)
    }
  }

  /** The version to delete, once everything is saved. */
  async latestVersion(): Promise<number> {
    // The connection may be back.
    this.retry()
    await this.#saving
    return this.#version
  }

  /** For an entry that was deleted: nothing may bring it back. */
  forget() {
    this.#isDeleted = true
    this.#sent = undefined
    this.#unsaved = undefined
  }

  #next(): Payload | undefined {
    if (!this.#sent) {
      this.#sent = this.#unsaved
      this.#unsaved = undefined
    }
    return this.#sent
  }

  async #saveAll() {
    this.#onState('saving')
    waiting.delete(this)
    try {
      for (let next = this.#next(); next; next = this.#next()) {
        await this.#send(next).catch((error) => this.#prepareAnotherTry(error))
      }
      this.#onState('saved')
    } catch (error) {
      waiting.add(this)
      // Shorter words may fit.
      if (hasCode(error, 'STORAGE_FULL')) {
        this.#unsaved ??= this.#sent
        this.#sent = undefined
      }
      // While the service restarts, a proxy answers, and no event tells when it is back.
      clearTimeout(this.#nextTry)
      this.#nextTry = setTimeout(() => this.retry(), retryDelay)
      this.#onState(error instanceof Error ? error : new Error())
    }
  }

  async #send(payload: Payload) {
    if (this.#version === 0) {
      const { id, version } = await secrets.create<Entry>(blank, this.id)
      // Around the App may be a page of an older version, which lets the service choose it.
      this.id = id
      this.#version = version
    }
    const { version } = await secrets.update<Entry>(this.id, payload, this.#version)
    this.#version = version
    this.#sent = undefined
  }

  /** Throws what another try can't mend. */
  async #prepareAnotherTry(error: unknown) {
    if (!hasCode(error, 'VERSION_CONFLICT', 'SECRET_NOT_FOUND')) throw error
    const copyId = newId()
    // First: if this fails, the next try comes here again.
    const picture = await pictureOf(this.id)
    if (picture) await setPicture(copyId, picture)
    this.id = copyId
    this.#version = 0
    this.#onState('copied')
  }
}
