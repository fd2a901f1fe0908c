import type { Database } from '../database/openDatabase.ts'
import type { Settings } from '../settings.ts'
import { type Auth, createAuth, type PasswordHashing } from './createAuth.ts'

/** The accounts library. It reads its sign-in providers at construction, so changed providers need a new instance. */
export class Accounts {
  readonly #database: Database
  readonly #settings: Settings
  readonly #hashing: PasswordHashing
  #auth: Promise<Auth> | undefined
  #changing: Promise<void> = Promise.resolve()

  constructor(database: Database, settings: Settings, hashing?: PasswordHashing) {
    this.#database = database
    this.#settings = settings
    this.#hashing = hashing
  }

  get auth(): Promise<Auth> {
    this.#auth ??= createAuth(this.#database, this.#settings, this.#hashing)
    return this.#auth
  }

  /**
   * Call it after the providers have changed. Sessions stay valid, and the old instance answers until the new one is
   * ready.
   */
  applyProviders(): Promise<void> {
    // Sequential: otherwise the first of two quick changes could finish last and win.
    this.#changing = this.#changing
      .catch(() => {})
      .then(async () => {
        this.#auth = Promise.resolve(await createAuth(this.#database, this.#settings, this.#hashing))
      })
    return this.#changing
  }
}
