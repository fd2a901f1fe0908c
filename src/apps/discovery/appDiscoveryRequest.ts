import type { AppManifest } from '../../contracts/apps/manifest/manifestFields.ts'
import type { ContributionSurface } from '../../contracts/apps/vocabulary.ts'

/** The places where people find what an App adds. An App that stands in several is shown in the first of them. */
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
export type DiscoveryLocation = Place | 'general'

/** Asks the guide to show people where the App is that they have just installed. */
export interface AppDiscoveryRequest {
  appName: string
  location: DiscoveryLocation
}

/** Session storage, so that a reload doesn't lose the request. */
export const pendingDiscoveryKey = 'quenzo:pending-app-discovery'
export const appInstalledEvent = 'quenzo:app-installed'

export function discoveryLocationFor({ contributes }: Pick<AppManifest, 'contributes'>): DiscoveryLocation {
  const surfaces = contributes.items.map(({ surface }) => surface)
  const found = discoveryLocations.find(([, own]) => own.some((surface) => surfaces.includes(surface)))
  return found?.[0] ?? 'general'
}

/** The page from which a location can be seen. */
export function discoveryRouteFor(location: DiscoveryLocation): string {
  if (location === 'notes' || location === 'editor') return '/notes'
  return location === 'settings' ? '/settings' : '/'
}

export function requestAppDiscovery(request: AppDiscoveryRequest) {
  try {
    sessionStorage.setItem(pendingDiscoveryKey, JSON.stringify(request))
  } catch {
    // Without storage the guide could not tell when it is done, so it doesn't begin.
    return
  }
  window.dispatchEvent(new CustomEvent(appInstalledEvent, { detail: request }))
}
