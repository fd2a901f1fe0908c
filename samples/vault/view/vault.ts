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

/** These until the user's own have been read: no entry waits for them. */
export const settings: Settings = { hideAfter: 30, length: 20 }

export const readSettings = async () =>
  Object.assign(settings, await storage.get<Partial<Settings>>('settings'))

/** The ids of pictures by those of their entries. */
const readPictures = async () => (await storage.get<Record<string, string>>('pictures')) ?? {}

export const pictureOf = async (entryId: string) => (await readPictures())[entryId]

export async function setPicture(entryId: string, assetId: string | undefined) {
  const { [entryId]: _, ...others } = await readPictures()
  await storage.set('pictures', assetId ? { ...others, [entryId]: assetId } : others)
}

const blank: Payload = { username: '', password: '' }

/** Saves an entry after each letter, one version after the other. */
export class EntrySaver {
  readonly #onState: (state: 'saving' | 'saved' | Error) => void
  readonly #id: string
  /** 0 until the entry is there. */
  #version: number
  #unsaved: Payload | undefined
  /** Sent without an answer, but perhaps saved. */
  #unanswered: Payload | undefined
  #saving: Promise<void> | undefined

  constructor(id: string, version: number, onState: (state: 'saving' | 'saved' | Error) => void) {
    this.#id = id
    this.#version = version
    this.#onState = onState
  }

  save(payload: Payload) {
    this.#unsaved = payload
    // The App is being closed, and won't hear the answer to what is on its way.
    window.onpagehide = () => this.#saveLast()
    this.retry()
  }

  retry() {
    this.#saving ??= this.#saveAll().finally(() => {
      this.#saving = undefined
    })
  }

  #saveLast() {
    // After a lost answer the version is unknown, and a guess could replace what another window has saved.
    if (!this.#unsaved || (this.#saving && this.#unanswered)) return
    void secrets.update(this.#id, this.#unsaved, this.#version + (this.#saving ? 1 : 0))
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
    const kept = await secrets.reveal<Entry & { payload: Payload }>(this.#id).catch(() => undefined)
    const names = Object.keys(sent) as (keyof Payload)[]
    if (!kept || names.some((name) => kept.payload[name] !== sent[name])) return false
    this.#version = kept.version
    this.#unanswered = undefined
    return true
  }

  async #saveAll() {
    this.#onState('saving')
    while (this.#unsaved) {
      let payload: Payload | undefined
      try {
        this.#version ||= (await secrets.create<Entry>(blank, this.#id)).version
        payload = this.#unsaved
        this.#unsaved = undefined
        const { version } = await secrets.update<Entry>(this.#id, payload, this.#version)
        this.#version = version
        this.#unanswered = undefined
      } catch (error) {
        this.#unsaved ??= payload
        if (await this.#hasArrived(error)) continue
        this.#unanswered ??= payload
        return this.#onState(error instanceof Error ? error : new Error())
      }
    }
    this.#onState('saved')
  }
}
