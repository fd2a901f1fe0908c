import { compareStructural } from 'mobx'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../notes/QuenzoStore.ts'
import { RootStore } from '../RootStore.ts'

interface RunningChanges {
  /** The value that the service is known to have. */
  saved: unknown
  latest: symbol
  count: number
}

const running = new Map<string, RunningChanges>()

/** Computes a setting that holds several options from all settings. */
type Merge = (config: UserConfig) => object

/** Settles with the last change of that kind. */
let merging: Promise<unknown> = Promise.resolve()

/** Reads all settings anew: another window or device may have changed them. What is being saved stays as it is shown. */
export async function readSettings(): Promise<void> {
  const { config } = RootStore.Get(QuenzoStore)
  const read: UserConfig = { ...(await LegacyApi.config.list.query()) }
  for (const [key, changes] of running) {
    changes.saved = read[key]
    read[key] = config.value?.[key]
  }
  if (!compareStructural(config.value, read)) config.setValue(read)
}

/**
 * Shows a setting at once and saves it. Neither the response nor a failure touches other settings, or what was chosen
 * since. Rejects after a failure, with the old value restored, unless it `staysShown`. Give a function for a setting with
 * several options, the others of which may have been changed elsewhere.
 */
export async function saveSetting(key: string, value: unknown, staysShown = false): Promise<void> {
  const { config } = RootStore.Get(QuenzoStore)
  // One key alone would look like all settings, with defaults for the others.
  if (!config.value) await config.enqueue()
  const show = (shown: unknown) => config.setValue({ ...config.value, [key]: shown })
  const latest = Symbol(key)
  const changes = running.get(key) ?? { saved: config.value?.[key], latest, count: 0 }
  running.set(key, changes)
  changes.latest = latest
  changes.count += 1
  const send = async (next: unknown) => {
    const stored = await LegacyApi.config.update.mutate({ key, value: next })
    changes.saved = stored[key]
    if (changes.latest === latest) show(stored[key])
  }
  async function mergeAndSend(merge: Merge) {
    await readSettings().catch(() => {})
    await send(merge({ ...config.value, [key]: changes.saved }))
  }
  try {
    if (isMerge(value)) {
      show(value({ ...config.value }))
      const saving = merging.then(() => mergeAndSend(value))
      merging = saving.catch(() => {})
      await saving
    } else {
      show(value)
      await send(value)
    }
  } catch (error) {
    if (changes.latest === latest && !staysShown) show(changes.saved)
    throw error
  } finally {
    changes.count -= 1
    if (changes.count === 0) running.delete(key)
  }
}

const isMerge = (value: unknown): value is Merge => typeof value === 'function'
