import { knownProviders } from '../../contracts/accounts/signInScreen.ts'
import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { mergeFields } from '../../platform/mergeFields.ts'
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

/** `opened` is the provider as the form was filled with it. */
export const updateProvider = (opened: OAuth2ProviderConfig, edited: OAuth2ProviderConfig) =>
  change((providers) => {
    const [stored, another] = providers.filter(({ id }) => id === opened.id)
    if (!stored) throw new Error(translations.t('provider-removed-elsewhere'))
    // Merged with another provider of the same id, the new client id could get that one's secret.
    const updated = another ? edited : mergeFields(opened, edited, stored)
    return providers.map((one) => (one.id === opened.id ? updated : one))
  })

export const removeProvider = (removed: string) =>
  change((providers) => providers.filter(({ id }) => id !== removed))
