import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'

export const storedProviders = (): OAuth2ProviderConfig[] =>
  RootStore.Get(QuenzoStore).config.value?.oauth2Providers ?? []

const save = (providers: OAuth2ProviderConfig[]) => saveSetting('oauth2Providers', providers)

/** Replaces the provider with the id `replaced`, or appends a new one. */
export const saveProvider = (provider: OAuth2ProviderConfig, replaced?: string) =>
  save(
    replaced === undefined
      ? [...storedProviders(), provider]
      : storedProviders().map((one) => (one.id === replaced ? provider : one)),
  )

export const removeProvider = (id: string) => save(storedProviders().filter((one) => one.id !== id))
