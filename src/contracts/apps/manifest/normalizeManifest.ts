import { sortedBy } from '../sorting.ts'
import type { AppManifest } from './manifestFields.ts'

const sortedSet = <T extends string>(values: readonly T[]): T[] => [...new Set(values)].sort()

type Target = NonNullable<AppManifest['targets']['web']>

const normalizeTarget = (target: Target): Target => ({
  ...target,
  permissions: sortedSet(target.permissions),
  optionalPermissions: sortedSet(target.optionalPermissions),
})

/** Two manifests that declare the same things in another order become equal, so that their hashes do too. */
export const normalizeManifest = (manifest: AppManifest): AppManifest => ({
  ...manifest,
  icons: sortedBy(manifest.icons, ({ id }) => id),
  targets: Object.fromEntries(
    sortedBy(Object.entries(manifest.targets), ([name]) => name).flatMap(([name, target]) =>
      target ? [[name, normalizeTarget(target)]] : [],
    ),
  ),
  locales: { ...manifest.locales, supported: sortedSet(manifest.locales.supported) },
  permissions: {
    required: sortedSet(manifest.permissions.required),
    optional: sortedSet(manifest.permissions.optional),
  },
  network: { domains: sortedSet(manifest.network.domains) },
  oauth: { redirectUris: sortedSet(manifest.oauth.redirectUris) },
  dataTypes: sortedBy(manifest.dataTypes, ({ typeKey }) => typeKey).map((type) => ({
    ...type,
    indexes: sortedBy(type.indexes, ({ field }) => field),
    search: { lexical: sortedSet(type.search.lexical), semantic: sortedSet(type.search.semantic) },
  })),
  commands: sortedBy(manifest.commands, ({ id }) => id).map((command) => ({
    ...command,
    requires: sortedSet(command.requires),
  })),
  contributes: {
    items: sortedBy(manifest.contributes.items, ({ id }) => id).map((item) =>
      item.kind === 'view' ? { ...item, typeKeys: sortedSet(item.typeKeys) } : item,
    ),
  },
  activationEvents: sortedSet(manifest.activationEvents),
})
