import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { StorageState } from '../state/StorageState.ts'

interface LastSettings {
  userId?: string
  config?: UserConfig
}

/** Settings of the last visit, applied until the current ones have loaded: otherwise the layout would shift. */
export const lastSettings = {
  /** Colours and fonts. */
  appearance: new StorageState<LastSettings>({ key: 'quenzo:last-look', default: {} }),
  /** Lists and cards. */
  feed: new StorageState<LastSettings>({ key: 'quenzo:last-feed', default: {} }),
}
