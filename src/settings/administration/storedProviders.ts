import { knownProviders } from '../../contracts/accounts/signInScreen.ts'
import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
import { isSame } from '../../platform/mergeList.ts'
import { loadSettings } from '../../stores/user/loadSettings.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { translations } from '../../texts/translations.ts'

export const storedProviders = (): OAuth2ProviderConfig[] => userSettings.value?.oauth2Providers ?? []

/** The labels of the empty fields without which nobody can sign in through the provider. */
export function missingEntries(provider: OAuth2ProviderConfig): string[] {
  const { id, clientId, clientSecret, wellKnown, authorizationUrl, tokenUrl, userinfoUrl } = provider
  const addresses = {
    'authorization-url': authorizationUrl,
    'token-url': tokenUrl,
    'userinfo-url': userinfoUrl,
  }
  const entries = {
    'provider-id': id,
    ...(!wellKnown && !knownProviders.includes(id) && addresses),
    'client-id': clientId,
    'client-secret': clientSecret,
  }
  return Object.entries(entries).flatMap(([label, entry]) => (entry?.trim() ? [] : label))
}

/** Changes the list as the service has it: another window may have added a provider, whose secret stands nowhere else. */
async function change(apply: (providers: OAuth2ProviderConfig[]) => OAuth2ProviderConfig[]) {
  const { oauth2Providers = [] } = await loadSettings()
  await saveSetting('oauth2Providers', apply(oauth2Providers))
}

export const addProvider = (provider: OAuth2ProviderConfig) => change((providers) => [...providers, provider])

/** Several can have the same id, or none yet. One of them is then known by all its entries. */
function findStored(providers: OAuth2ProviderConfig[], opened: OAuth2ProviderConfig) {
  const [stored, another] = providers.filter(({ id }) => id === opened.id)
  return another ? providers.find((one) => isSame({ ...opened, ...one }, opened)) : stored
}

/** `opened` is the provider as the form was filled with it. */
export const updateProvider = (opened: OAuth2ProviderConfig, edited: OAuth2ProviderConfig) =>
  change((providers) => {
    const stored = findStored(providers, opened)
    if (!stored) throw new Error(translations.t('provider-removed-elsewhere'))
    return providers.map((one) => (one === stored ? mergeFields(opened, edited, stored) : one))
  })

export const removeProvider = (removed: OAuth2ProviderConfig) =>
  change((providers) => {
    const stored = findStored(providers, removed)
    return providers.filter((one) => one !== stored)
  })
