import { riskTierOf } from '../service/apps/marketplace/listings.ts'
import { publisherOf } from '../service/apps/marketplace/publisherOf.ts'
import type { Review } from '../service/apps/marketplace/reviewRelease.ts'
import { localizeCapability } from '../src/contracts/apps/consent/buildConsentText.ts'
import { consentCapabilitiesFor } from '../src/contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../src/contracts/apps/manifest/manifestFields.ts'
import { APP_TARGETS, type Capability } from '../src/contracts/apps/vocabulary.ts'
import { describeNames } from './describeNames.ts'
import { idleWarnings } from './idleWarnings.ts'

/** What an App asks for on any target. */
function askedFor(manifest: AppManifest | undefined) {
  const asked = APP_TARGETS.map((target) =>
    manifest ? consentCapabilitiesFor(manifest, target) : { required: [], optional: [] },
  )
  const required = new Set(asked.flatMap((capabilities) => capabilities.required))
  const optional = new Set(asked.flatMap((capabilities) => capabilities.optional))
  return { required, optional, domains: new Set(manifest?.network.domains) }
}

/** What a release is, what it may do, and what of that is new. */
export function describeReview({ release, listed }: Review): string {
  const { manifest } = release
  const [now, before] = [askedFor(manifest), askedFor(listed?.manifest)]
  const news = (isNew: boolean) => (listed && isNew ? '   <- new' : '')
  const describe = (capability: Capability, isNew: boolean) => {
    const { title, description } = localizeCapability(capability, 'en')
    return `  ${title}. ${description}${news(isNew)}`
  }
  const required = [...now.required].map((capability) =>
    describe(capability, !before.required.has(capability)),
  )
  const optional = [...now.optional]
    .filter((capability) => !now.required.has(capability))
    .map((capability) =>
      describe(capability, !before.required.has(capability) && !before.optional.has(capability)),
    )
  const domains = [...now.domains].map((domain) => `  ${domain}${news(!before.domains.has(domain))}`)
  const section = (heading: string, lines: string[]) => (lines.length > 0 ? ['', heading, ...lines] : [])
  const warning = idleWarnings(manifest)
  return [
    `${manifest.appId} ${manifest.version}, by ${publisherOf(manifest).displayName}`,
    // As browsers write it: a stranger's text could hold line breaks and codes that hide what follows.
    `Source: ${new URL(manifest.source.repository).href} at ${manifest.source.revision}, ${manifest.license}`,
    listed ? `It updates ${listed.manifest.version}.` : 'It is new to the marketplace.',
    ...section('People read:', describeNames(release)),
    ...section('It always may:', required),
    ...section('If its user agrees:', optional),
    ...section('It asks to reach:', domains),
    ...(riskTierOf(manifest) === 'high'
      ? ['', 'High risk: it can read what is not its own, and send it elsewhere.']
      : []),
    ...(warning ? ['', warning] : []),
    '',
  ].join('\n')
}
