/** The flags that the service can set per user, with their values until it has answered. */
export const defaultFeatureFlags = {
  'import.quenzo': true,
  'import.obsidian': false,
  'import.generic-markdown': false,
  'import.notion': false,
  'import.evernote': false,
  'import.onenote': false,
  'import.apple-notes': false,
  'import.google-keep': false,
  'import.roam': false,
  'import.joplin': false,
}

export type FeatureFlags = typeof defaultFeatureFlags

/** Drops flags that this client doesn't know and values of the wrong type: the service may be older or newer. */
export function normalizeFeatureFlags(values: Record<string, unknown>): FeatureFlags {
  const flags = { ...defaultFeatureFlags }
  for (const [key, value] of Object.entries(values)) {
    if (Object.hasOwn(flags, key) && typeof value === 'boolean') Object.assign(flags, { [key]: value })
  }
  return flags
}
