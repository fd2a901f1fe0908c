const featureKeys: Record<string, string> = {
  '/': 'quenzs',
  '/notes': 'notes',
  '/ai': 'ai',
  '/resources': 'resources',
  '/analytics': 'analytics',
  '/apps': 'marketplace',
  '/trash': 'trash',
  '/search': 'search',
}

/** Under which name the use of a page is counted; nothing where it is not. */
export const featureKeyForPath = (path: string): string | undefined => featureKeys[path]
