import { consentCapabilitiesFor } from '../../contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../../contracts/apps/manifest/manifestFields.ts'
import type { TargetConsent } from '../../contracts/apps/marketplace/installation.ts'
import { type AppTarget, type Capability, networkCapabilities } from '../../contracts/apps/vocabulary.ts'

/** What the user has chosen to grant. */
export interface ConsentSelection {
  optionalCapabilities: readonly Capability[]
  networkDomains: readonly string[]
}

export const nothingSelected: ConsentSelection = { optionalCapabilities: [], networkDomains: [] }

/** Grants what was chosen, as far as the App asks for it. */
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

/** An App that uses the network must be granted a domain, or it would reach nobody. */
export const lacksDomain = (
  required: readonly Capability[],
  { optionalCapabilities, networkDomains }: ConsentSelection,
): boolean =>
  networkDomains.length === 0 &&
  [...required, ...optionalCapabilities].some((capability) => networkCapabilities.includes(capability))
