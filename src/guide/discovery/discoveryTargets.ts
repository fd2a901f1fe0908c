import { findTourElement, type Spotlight, spotlightOf } from '../spotlight/findTourTarget.ts'

/** Selectors by location: the toolbar's button, and the newest App in the sidebar. */
export const discoveryTargets: Record<string, string> = {
  toolbar: '[data-app-discovery-target="app/toolbar"]',
  sidebar: '.sidebar-row:not(:has(~ .sidebar-row > a.sidebar-entry-own)) > a.sidebar-entry-own',
}

export function findDiscoveryTarget(location: string): Spotlight | undefined {
  const selector = discoveryTargets[location] ?? ':not(*)'
  // The newest App comes last and may need scrolling in a low window.
  document.querySelector(selector)?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  const element = findTourElement(selector)
  return element && spotlightOf(element)
}
