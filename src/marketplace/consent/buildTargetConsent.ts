import { consentCapabilitiesFor } from '../../contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../../contracts/apps/manifest/manifestFields.ts'
import type { KnownPermissions, TargetConsent } from '../../contracts/apps/marketplace/installation.ts'
import { type AppTarget, type Capability, networkCapabilities } from '../../contracts/apps/vocabulary.ts'

/** The permissions selected by the user. */
export interface ConsentSelection {
  optionalCapabilities: readonly Capability[]
  networkDomains: readonly string[]
}

export const nothingSelected: ConsentSelection = { optionalCapabilities: [], networkDomains: [] }

/** Starts with what the user has granted before, as far as the update asks for it too. */
export const carriedSelection = (
  manifest: Pick<AppManifest, 'permissions' | 'targets' | 'network'>,
  { granted }: KnownPermissions,
): ConsentSelection =>
  buildTargetConsent(manifest, 'web', {
    optionalCapabilities: granted.capabilities,
    networkDomains: granted.networkDomains,
  })

/** Builds the consent from the selection, limited to what the App declares. */
export function buildTargetConsent(
  manifest: Pick<AppManifest, 'permissions' | 'targets' | 'network'>,
  target: AppTarget,
  { optionalCapabilities, networkDomains }: ConsentSelection,
): TargetConsent {
  if (!manifest.targets[target]) throw new Error('TARGET_UNAVAILABLE')
  const { optional } = consentCapabilitiesFor(manifest, target)
  const chosen = new Set(networkDomains.map((domain) => domain.toLowerCase()))
  return {
    target,
    optionalCapabilities: optional.filter((capability) => optionalCapabilities.includes(capability)).sort(),
    networkDomains: [...new Set(manifest.network.domains)].filter((domain) => chosen.has(domain)).sort(),
  }
}

/** Whether the selection includes network access but no domain, which would be useless. */
export const lacksDomain = (
  required: readonly Capability[],
  { optionalCapabilities, networkDomains }: ConsentSelection,
): boolean =>
  networkDomains.length === 0 &&
  [...required, ...optionalCapabilities].some((capability) => networkCapabilities.includes(capability))
