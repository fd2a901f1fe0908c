import { consentCapabilitiesFor } from '../../src/contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type { KnownPermissions, TargetConsent } from '../../src/contracts/apps/marketplace/installation.ts'
import { type AppTarget, type Capability, networkCapabilities } from '../../src/contracts/apps/vocabulary.ts'
import { refusal } from '../http/refusal.ts'

/** What an App may do on a target. */
export function grantedOn(manifest: AppManifest, consents: readonly TargetConsent[], target: AppTarget) {
  const consent = consents.find((other) => other.target === target)
  if (!consent) return { capabilities: new Set<Capability>(), networkDomains: [] }
  const { required, optional } = consentCapabilitiesFor(manifest, target)
  const chosen = optional.filter((capability) => consent.optionalCapabilities.includes(capability))
  return {
    capabilities: new Set([...required, ...chosen]),
    networkDomains: consent.networkDomains.filter((domain) => manifest.network.domains.includes(domain)),
  }
}

/** What an App asks for on the web, and what its user has granted. */
export function describePermissions(
  manifest: AppManifest,
  consents: readonly TargetConsent[],
): KnownPermissions {
  const { required, optional } = consentCapabilitiesFor(manifest, 'web')
  const { capabilities, networkDomains } = grantedOn(manifest, consents, 'web')
  return {
    asked: { capabilities: [...required, ...optional], networkDomains: manifest.network.domains },
    granted: { capabilities: [...capabilities], networkDomains },
  }
}

/** A network capability without a domain would let the App reach nobody. */
const lacksDomain = ({ capabilities, networkDomains }: ReturnType<typeof grantedOn>) =>
  networkDomains.length === 0 && networkCapabilities.some((capability) => capabilities.has(capability))

/** Refuses grants that the App does not ask for: a later release could use them unnoticed. */
export function checkConsents(manifest: AppManifest, consents: readonly TargetConsent[]) {
  if (consents.length === 0) throw refusal('An App needs consent for at least one target.')
  if (new Set(consents.map(({ target }) => target)).size < consents.length) {
    throw refusal('An App needs one consent for each target.')
  }
  for (const { target, optionalCapabilities, networkDomains } of consents) {
    if (!manifest.targets[target]) throw refusal(`This App does not run on "${target}".`)
    const { optional } = consentCapabilitiesFor(manifest, target)
    const unknown = [
      ...optionalCapabilities.filter((capability) => !optional.includes(capability)),
      ...networkDomains.filter((domain) => !manifest.network.domains.includes(domain)),
    ]
    if (unknown.length > 0) throw refusal(`This App does not ask for ${unknown.join(', ')}.`)
    if (lacksDomain(grantedOn(manifest, consents, target))) {
      throw refusal('An App that uses the network needs at least one domain.')
    }
  }
}

/** What users have granted to one release, as far as another one asks for it too. */
export const carryConsents = (
  from: AppManifest,
  to: AppManifest,
  consents: readonly TargetConsent[],
): TargetConsent[] =>
  consents.map(({ target }) => {
    const { capabilities, networkDomains } = grantedOn(from, consents, target)
    const { optional } = consentCapabilitiesFor(to, target)
    return {
      target,
      optionalCapabilities: optional.filter((capability) => capabilities.has(capability)),
      networkDomains: networkDomains.filter((domain) => to.network.domains.includes(domain)),
    }
  })

const includesAll = <T>(list: readonly T[], items: readonly T[]) => items.every((item) => list.includes(item))

/** Whether a release asks for anything that its user has not read about, or has refused. */
export function needsConsent(
  from: AppManifest,
  to: AppManifest,
  consents: readonly TargetConsent[],
): boolean {
  if (!includesAll(from.network.domains, to.network.domains)) return true
  return consents.some(({ target }) => {
    const [before, after] = [consentCapabilitiesFor(from, target), consentCapabilitiesFor(to, target)]
    const { capabilities } = grantedOn(from, consents, target)
    return (
      !includesAll([...before.required, ...before.optional], [...after.required, ...after.optional]) ||
      !includesAll([...capabilities], after.required) ||
      lacksDomain(grantedOn(to, carryConsents(from, to, consents), target))
    )
  })
}
