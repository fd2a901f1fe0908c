import type { Capability } from '../../contracts/apps/vocabulary.ts'

/** Icons by pattern of the capability's name. The first match is used. */
const icons: readonly [RegExp, string][] = [
  [/^device:notifications$/, 'notification'],
  [/^state:.*:read$/, 'eye'],
  [/^state:/, 'settings'],
  [/^secrets:/, 'shield'],
  [/^(?:network|browser):/, 'world'],
  [/^(?:assets|files):/, 'folder'],
  [/^notes:/, 'document'],
  [/^search:/, 'search'],
  [/^ai:/, 'ai'],
  [/^companion:/, 'companion'],
]

export const capabilityIcon = (capability: Capability): string =>
  icons.find(([names]) => names.test(capability))?.[1] ?? 'database'
