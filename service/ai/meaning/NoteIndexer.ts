import { setImmediate } from 'node:timers/promises'
import { sql } from 'kysely'
import type { Database } from '../../database/openDatabase.ts'
import type { ModelSettings } from '../models/findModels.ts'
import { isFromProvider } from '../models/ModelServer.ts'
import { tryModel } from './embed.ts'
import { forgetFailure, noteFailure, readFailure } from './failures.ts'
import { findIndex } from './findIndex.ts'
import { indexNotes } from './indexNotes.ts'

/** Milliseconds between two looks for changed notes. */
const interval = 2000

interface Options {
  database: Database
  settings: ModelSettings
}

/** Keeps the notes of all users indexed. What is done and what is left follows from the database, at any start. */
export class NoteIndexer {
  readonly #options: Options
  readonly #working = new Map<string, Promise<void>>()
  readonly #stopping = new AbortController()
  #timer?: NodeJS.Timeout
  #looking?: Promise<void>
  #changes = -1

  constructor(options: Options) {
    this.#options = options
  }

  start() {
    this.#timer = setInterval(() => {
      this.#looking = this.#look().catch(console.error)
    }, interval).unref()
  }

  async stop() {
    clearInterval(this.#timer)
    this.#stopping.abort()
    await this.#looking
    await Promise.all(this.#working.values())
  }

  async #look() {
    // Going through all notes takes a moment. Without a write there is nothing new.
    const changes = await countChanges(this.#options.database)
    if (changes === this.#changes) return
    this.#changes = changes
    const users = await this.#options.database
      .selectFrom('aiBinding')
      .select('ownerId')
      .where('feature', '=', 'embedding')
      .where('modelId', 'is not', null)
      .execute()
    for (const { ownerId } of users) {
      // The model of one user may be slow, and must not hold up the others.
      if (this.#working.has(ownerId) || this.#stopping.signal.aborted) continue
      const work = this.#work(ownerId)
        .catch(console.error)
        .finally(() => this.#working.delete(ownerId))
      this.#working.set(ownerId, work)
      // Yield to pending requests: the notes of many users take seconds.
      await setImmediate()
    }
  }

  async #work(userId: string) {
    const owner = { ...this.#options, userId }
    const switchedOff = new AbortController()
    const signal = AbortSignal.any([this.#stopping.signal, switchedOff.signal])
    for (let isUnfinished = true; isUnfinished && !signal.aborted; ) {
      const found = await findIndex(owner)
      if (!found) return
      const { model } = found
      const guardedFetch: typeof fetch = async (...request) => {
        // Not one more text may go to a provider that the user has just switched off.
        if ((await findIndex(owner))?.modelName !== found.modelName) switchedOff.abort()
        return model.fetch(...request)
      }
      const index = { ...found, model: { ...model, fetch: guardedFetch } }
      const failure = await readFailure(index)
      if (failure && failure.retryAt > Date.now()) return this.#lookAgain()
      try {
        // There may be nothing to index, and the search waits to hear that the provider accepts the model again.
        if (failure) await tryModel(index.model, signal)
        isUnfinished = await indexNotes(index, signal)
        if (failure) await forgetFailure(index)
      } catch (error) {
        if (signal.aborted) return
        if (!isFromProvider(error)) console.error(error)
        await noteFailure(index, error)
        return this.#lookAgain()
      }
      // Yield to pending requests.
      await setImmediate()
    }
  }

  #lookAgain() {
    this.#changes = -1
  }
}

async function countChanges(database: Database): Promise<number> {
  const { rows } = await sql<{ changes: number }>`SELECT total_changes() AS changes`.execute(database)
  return rows[0]?.changes ?? -1
}
