import type { AppManifest } from '../../../contracts/apps/manifest/manifestFields.ts'
import type { AppTarget, Capability } from '../../../contracts/apps/vocabulary.ts'

/** The permissions that a build needs in addition to those of the running one. */
export interface PermissionExpansion {
  capabilities: Capability[]
  domains: string[]
}

/** All required and optional permissions of an App on a target. */
export function declaredGrants({ targets, permissions, network }: AppManifest, target: AppTarget) {
  const own = targets[target]
  if (!own) return { capabilities: new Set<Capability>(), domains: new Set<string>() }
  const { required, optional } = permissions
  return {
    capabilities: new Set([...required, ...optional, ...own.permissions, ...own.optionalPermissions]),
    domains: new Set(network.domains),
  }
}

/** Empty for the first build, which has no previous one. */
export function computePermissionExpansion(
  previous: AppManifest | undefined,
  next: AppManifest,
  target: AppTarget,
): PermissionExpansion {
  if (!previous) return { capabilities: [], domains: [] }
  const [before, after] = [declaredGrants(previous, target), declaredGrants(next, target)]
  return {
    capabilities: [...after.capabilities].filter((name) => !before.capabilities.has(name)).sort(),
    domains: [...after.domains].filter((domain) => !before.domains.has(domain)).sort(),
  }
}
