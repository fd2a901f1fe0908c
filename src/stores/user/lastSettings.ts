import type { UserConfig } from '../../contracts/userConfig.ts'
import { StorageState } from '../StorageState.ts'

interface LastSettings {
  userId?: string
  config?: UserConfig
}

/** What a return visit looks like until the user's settings are here: the page would jump under their eyes. */
export const lastSettings = {
  /** Colours and fonts. */
  look: new StorageState<LastSettings>({ key: 'quenzo:last-look', default: {} }),
  /** Lists and cards. */
  feed: new StorageState<LastSettings>({ key: 'quenzo:last-feed', default: {} }),
}
