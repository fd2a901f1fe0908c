import type { AppManifest } from '../../contracts/apps/manifest/manifestFields.ts'
import type { ContributionSurface } from '../../contracts/apps/vocabulary.ts'

/** The locations of Apps. For an App with several, the guide shows the first one. */
const discoveryLocations: readonly [Place, ContributionSurface[]][] = [
  ['toolbar', ['app/toolbar']],
  ['sidebar', ['sidebar']],
  ['settings', ['settings']],
  ['notes', ['note/card', 'note/context-menu', 'app/card']],
  ['editor', ['editor/toolbar', 'editor/block']],
  ['search', ['search/result', 'search/result-action']],
  ['browser', ['browser/context-menu']],
]

type Place = 'toolbar' | 'sidebar' | 'settings' | 'notes' | 'editor' | 'search' | 'browser'
type DiscoveryLocation = Place | 'general'

/** A request to the guide to show where a newly installed App is. */
export interface AppDiscoveryRequest {
  appName: string
  location: DiscoveryLocation
}

/** The key in the session storage, which keeps the request during a reload. */
export const pendingDiscoveryKey = 'quenzo:pending-app-discovery'
export const appInstalledEvent = 'quenzo:app-installed'

export function discoveryLocationFor({ contributes }: Pick<AppManifest, 'contributes'>): DiscoveryLocation {
  const surfaces = contributes.items.map(({ surface }) => surface)
  const found = discoveryLocations.find(([, own]) => own.some((surface) => surfaces.includes(surface)))
  return found?.[0] ?? 'general'
}

/** Returns the page on which a location is visible. */
export function discoveryRouteFor(location: DiscoveryLocation): string {
  if (location === 'notes' || location === 'editor') return '/notes'
  return location === 'settings' ? '/settings' : '/'
}

export function requestAppDiscovery(request: AppDiscoveryRequest) {
  try {
    sessionStorage.setItem(pendingDiscoveryKey, JSON.stringify(request))
  } catch {
    // Without storage, the guide couldn't store that it is finished, so don't start it.
    return
  }
  window.dispatchEvent(new CustomEvent(appInstalledEvent, { detail: request }))
}
