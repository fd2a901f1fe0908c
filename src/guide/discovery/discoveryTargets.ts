import { findTourTarget, type Spotlight } from '../spotlight/findTourTarget.ts'

/** Places that can be pointed at: the button of the toolbar, and the newest App of the sidebar. */
export const discoveryTargets: Record<string, string> = {
  toolbar: '[data-app-discovery-target="app/toolbar"]',
  sidebar: '.sidebar-row:not(:has(~ .sidebar-row > a.sidebar-entry-own)) > a.sidebar-entry-own',
}

export const findDiscoveryTarget = (location: string): Spotlight | undefined =>
  findTourTarget(discoveryTargets[location] ?? ':not(*)')
