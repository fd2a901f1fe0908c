/** What the service may switch on and off for a user, and what holds until it has said so. */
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

/** A service of another age may know other flags, or answer them in another form. */
export function normalizeFeatureFlags(values: Record<string, unknown>): FeatureFlags {
  const flags = { ...defaultFeatureFlags }
  for (const [key, value] of Object.entries(values)) {
    if (Object.hasOwn(flags, key) && typeof value === 'boolean') Object.assign(flags, { [key]: value })
  }
  return flags
}
