import { saveDiscovered } from '../administration/endpoints.ts'
import { readEntries } from '../administration/signInProviders.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Settings } from '../settings.ts'
import { type Auth, createAuth } from './createAuth.ts'

/** The accounts library. It takes its sign-in providers once, so that a change of them needs a new one. */
export class Accounts {
  readonly #database: Database
  readonly #settings: Settings
  #auth: Promise<Auth> | undefined
  #changing: Promise<void> = Promise.resolve()

  constructor(database: Database, settings: Settings) {
    this.#database = database
    this.#settings = settings
  }

  get auth(): Promise<Auth> {
    this.#auth ??= createAuth(this.#database, this.#settings)
    return this.#auth
  }

  /** Call it after the providers have changed. Sessions stay, and the old ones serve until the new ones are ready. */
  applyProviders(): Promise<void> {
    // One at a time, or the last of two quick changes could be ready first and be replaced by the other.
    this.#changing = this.#changing
      .catch(() => {})
      .then(async () => {
        const entries = await readEntries(this.#database)
        await saveDiscovered(this.#database, entries.map(({ wellKnown }) => wellKnown).filter(Boolean))
        this.#auth = Promise.resolve(await createAuth(this.#database, this.#settings))
      })
    return this.#changing
  }
}
