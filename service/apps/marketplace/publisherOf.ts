import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import type { MarketplaceApp } from '../../../src/contracts/apps/marketplace/marketplace.ts'

/** Only our own Apps have such ids. */
export const isOfficial = (appId: string) => appId.startsWith('cloud.quenzo.')

/** Packages name no author, so the place of the source code tells whose App it is, such as "code.example/ann". */
export function publisherOf({ appId, source }: AppManifest): MarketplaceApp['publisher'] {
  if (isOfficial(appId)) return { displayName: 'Quenzo', official: true }
  const { host, pathname } = new URL(source.repository)
  const [account] = pathname.split('/').filter(Boolean)
  return { displayName: account ? `${host}/${account}` : host, official: false }
}
