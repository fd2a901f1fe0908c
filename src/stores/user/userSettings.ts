import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { PromiseState } from '../state/PromiseState.ts'

/** The user's settings, null until they have loaded. `saveSetting` changes them. Also `config` of `QuenzoStore`. */
export const userSettings = new PromiseState({ function: LegacyApi.config.list.query, loadingLock: false })

export const isAiOn = () => userSettings.value?.aiEnabled !== false
