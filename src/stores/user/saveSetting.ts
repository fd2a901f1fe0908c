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

/**
 * Shows a setting at once and saves it. Neither the response nor a failure touches other settings, or what was chosen
 * since. Rejects after a failure, with the old value restored, unless it `staysShown`.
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
  show(value)
  try {
    const stored = await LegacyApi.config.update.mutate({ key, value })
    changes.saved = stored[key]
    if (changes.latest === latest) show(stored[key])
  } catch (error) {
    if (changes.latest === latest && !staysShown) show(changes.saved)
    throw error
  } finally {
    changes.count -= 1
    if (changes.count === 0) running.delete(key)
  }
}
