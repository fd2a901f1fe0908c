import { TRPCError } from '@trpc/server'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import { type AppTarget, type Capability, networkCapabilities } from '../../src/contracts/apps/vocabulary.ts'

/** What a user has granted beyond what the App needs anyway. */
export interface TargetConsent {
  target: AppTarget
  optionalCapabilities: Capability[]
  networkDomains: string[]
}

/** What an App asks for on a target. It does not run without what it requires. */
function askedCapabilities({ permissions, targets }: AppManifest, target: AppTarget) {
  const required = [...permissions.required, ...(targets[target]?.permissions ?? [])]
  const optional = [...permissions.optional, ...(targets[target]?.optionalPermissions ?? [])]
  return { required, optional: optional.filter((capability) => !required.includes(capability)) }
}

/** What an App may do on a target. */
export function grantedOn(manifest: AppManifest, consents: readonly TargetConsent[], target: AppTarget) {
  const consent = consents.find((other) => other.target === target)
  if (!consent) return { capabilities: new Set<Capability>(), networkDomains: [] }
  const { required, optional } = askedCapabilities(manifest, target)
  const chosen = optional.filter((capability) => consent.optionalCapabilities.includes(capability))
  return {
    capabilities: new Set([...required, ...chosen]),
    networkDomains: consent.networkDomains.filter((domain) => manifest.network.domains.includes(domain)),
  }
}

const refusal = (message: string) => new TRPCError({ code: 'BAD_REQUEST', message })

/** Refuses grants that the App does not ask for: a later release could use them unnoticed. */
export function checkConsents(manifest: AppManifest, consents: readonly TargetConsent[]) {
  if (consents.length === 0) throw refusal('An App needs consent for at least one target.')
  for (const { target, optionalCapabilities, networkDomains } of consents) {
    if (!manifest.targets[target]) throw refusal(`This App does not run on "${target}".`)
    const { optional } = askedCapabilities(manifest, target)
    const { domains } = manifest.network
    const unknown = [
      ...optionalCapabilities.filter((capability) => !optional.includes(capability)),
      ...networkDomains.filter((domain) => !domains.includes(domain)),
    ]
    if (unknown.length > 0) throw refusal(`This App does not ask for ${unknown.join(', ')}.`)
    const { capabilities } = grantedOn(manifest, consents, target)
    const callsNetwork = networkCapabilities.some((capability) => capabilities.has(capability))
    if (callsNetwork && networkDomains.length === 0) {
      throw refusal('An App that uses the network needs at least one domain.')
    }
  }
}
