import { findTourTarget, type Spotlight } from '../spotlight/findTourTarget.ts'

/** Places that can be pointed at: the button of the toolbar, and the newest App of the sidebar. */
export const discoveryTargets: Record<string, string> = {
  toolbar: '[data-app-discovery-target="app/toolbar"]',
  sidebar: '.sidebar-row:not(:has(~ .sidebar-row > a.sidebar-entry-own)) > a.sidebar-entry-own',
}

export function findDiscoveryTarget(location: string): Spotlight | undefined {
  const selector = discoveryTargets[location] ?? ':not(*)'
  // The newest App stands last, where a low window may not show it.
  document.querySelector(selector)?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  return findTourTarget(selector)
}
