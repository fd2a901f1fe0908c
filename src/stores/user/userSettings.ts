import { compareStructural } from 'mobx'
import { PromiseState } from '../state/PromiseState.ts'
import { loadSettings } from './loadSettings.ts'

/** The user's settings, null until they have loaded. `saveSetting` changes them. Also `config` of `QuenzoStore`. */
export const userSettings = new PromiseState({ function: loadSettings, loadingLock: false })

export const isAiOn = () => userSettings.value?.aiEnabled !== false

/** Reads all settings anew: another window or device may have changed them. */
export async function readSettings(): Promise<void> {
  const read = await loadSettings()
  if (!compareStructural(userSettings.value, read)) userSettings.setValue(read)
}
