import type { SecretSharePayload } from '../../../src/contracts/publishing/secretShare.ts'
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

const defaults: Settings = { hideAfter: 30, length: 20 }

export const readSettings = async (): Promise<Settings> => ({
  ...defaults,
  ...(await storage.get<Partial<Settings>>('settings')),
})

/** The ids of pictures by those of their entries. */
const readPictures = async () => (await storage.get<Record<string, string>>('pictures')) ?? {}

export const pictureOf = async (entryId: string) => (await readPictures())[entryId]

export async function setPicture(entryId: string, assetId: string | undefined) {
  const { [entryId]: _, ...others } = await readPictures()
  await storage.set('pictures', assetId ? { ...others, [entryId]: assetId } : others)
}

interface Change {
  payload: Payload
  answer: Promise<Entry>
}

/** Saves an entry after each letter, one version after the other. */
export class EntrySaver {
  readonly #onState: (state: 'saving' | 'saved' | Error) => void
  readonly #id: string
  #version: number
  #unsaved: Payload | undefined
  /** Sent without an answer, but perhaps saved. */
  #unanswered: Payload | undefined
  #saving: Promise<void> | undefined
  /** Sent before the answer to the change before it. */
  #early: Change | undefined
  #pause: ReturnType<typeof setTimeout> | undefined
  /** Until then, nobody knows the version that a change is to replace. */
  #isChecking = false

  constructor({ id, version }: Entry, onState: (state: 'saving' | 'saved' | Error) => void) {
    this.#id = id
    this.#version = version
    this.#onState = onState
  }

  save(payload: Payload) {
    this.#unsaved = payload
    this.retry()
    this.#saveEarlySoon()
  }

  /** Once people pause: the browser's Back closes the App without a word to it. */
  #saveEarlySoon() {
    clearTimeout(this.#pause)
    this.#pause = setTimeout(() => {
      if (this.#early) this.#saveEarlySoon()
      else if (this.#saving) this.saveEarly()
    }, 300)
  }

  retry() {
    this.#saving ??= this.#saveAll().finally(() => {
      this.#saving = undefined
    })
  }

  /** Sends what still waits for an answer: the App may be closed next, and the page saves what it has got by then. */
  saveEarly() {
    if (!this.#unsaved || this.#early || this.#isChecking) return
    if (!this.#saving) return this.retry()
    this.#early = this.#send(this.#unsaved, this.#version + 1)
    // Handled in its turn.
    this.#early.answer.catch(() => undefined)
  }

  #send(payload: Payload, version: number): Change {
    this.#unsaved = undefined
    return { payload, answer: secrets.update<Entry>(this.#id, payload, version) }
  }

  /** The version to delete, once everything is saved. */
  async latestVersion(): Promise<number> {
    await this.#saving
    return this.#version
  }

  /** Whether an entry that seems to have been changed elsewhere is only what was sent before. */
  async #hasArrived(error: unknown): Promise<boolean> {
    const sent = this.#unanswered
    if (!sent || !(error instanceof Error) || error.message !== 'VERSION_CONFLICT') return false
    this.#isChecking = true
    const kept = await secrets.reveal<Entry & { payload: Payload }>(this.#id).catch(() => undefined)
    this.#isChecking = false
    const names = Object.keys(sent) as (keyof Payload)[]
    if (!kept || names.some((name) => kept.payload[name] !== sent[name])) return false
    this.#version = kept.version
    this.#unanswered = undefined
    return true
  }

  async #saveAll() {
    this.#onState('saving')
    while (this.#early || this.#unsaved) {
      const change = this.#early ?? this.#send(this.#unsaved as Payload, this.#version)
      this.#early = undefined
      try {
        const { version } = await change.answer
        this.#version = version
        this.#unanswered = undefined
      } catch (error) {
        // The page has not sent what was to follow.
        this.#unsaved ??= (this.#early ?? change).payload
        this.#early = undefined
        if (await this.#hasArrived(error)) continue
        this.#unanswered ??= change.payload
        return this.#onState(error instanceof Error ? error : new Error())
      }
    }
    this.#onState('saved')
  }
}
