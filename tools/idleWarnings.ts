import { consentCapabilitiesFor } from '../src/contracts/apps/consent/consentCapabilities.ts'
import type { AppManifest } from '../src/contracts/apps/manifest/manifestFields.ts'
import { APP_TARGETS, workingCapabilities } from '../src/contracts/apps/vocabulary.ts'

/** The places whose entries show somewhere. */
const shownSurfaces = new Set<string>(['sidebar', 'app/toolbar', 'ai/tool'])

/** Warns of rights that an App can't use, and of entries that nobody sees. Empty if there are none. */
export function idleWarnings(manifest: AppManifest): string {
  const asked = APP_TARGETS.flatMap((target) =>
    Object.values(consentCapabilitiesFor(manifest, target)).flat(),
  )
  const idle = [...new Set(asked)].filter((capability) => !workingCapabilities.includes(capability))
  const hidden = manifest.contributes.items.filter(({ surface }) => !shownSurfaces.has(surface))
  const places = [...new Set(hidden.map(({ surface }) => surface))]
  return [
    idle.length > 0 &&
      `Warning: these rights have no effect, and people are asked for them all the same: ${idle.join(', ')}`,
    places.length > 0 && `Warning: entries in these places are shown nowhere: ${places.join(', ')}`,
  ]
    .filter(Boolean)
    .join('\n')
}
