import { consentCapabilitiesFor } from '../src/contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../src/contracts/apps/manifest/manifestFields.ts'
import { APP_TARGETS, workingCapabilities } from '../src/contracts/apps/vocabulary.ts'

/** A warning if an App asks its users for rights that it can't use, or nothing. */
export function idleRights(manifest: AppManifest): string {
  const asked = APP_TARGETS.flatMap((target) =>
    Object.values(consentCapabilitiesFor(manifest, target)).flat(),
  )
  const idle = [...new Set(asked)].filter((capability) => !workingCapabilities.includes(capability))
  return idle.length > 0
    ? `Warning: these rights have no effect, and people are asked for them all the same: ${idle.join(', ')}`
    : ''
}
