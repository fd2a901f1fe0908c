import { isVersionAtLeast } from '../semanticVersion.ts'
import type { AppTarget } from '../vocabulary.ts'
import type { AppManifest } from './manifestFields.ts'

/** What this client offers to Apps. */
export const HOST_VERSION = '1.4.0'
export const RUNTIME_API_VERSION = '1.3.0'

interface Host {
  hostVersion: string
  runtimeApiVersion: string
}

type Compatibility =
  | { compatible: true }
  | { compatible: false; reason: 'target-unavailable' | 'host-too-old' | 'runtime-too-old' }

/** Whether a host can run an App on this target. */
export function checkTargetCompatibility(
  manifest: Pick<AppManifest, 'targets' | 'minRuntimeApi'>,
  target: AppTarget,
  { hostVersion, runtimeApiVersion }: Host,
): Compatibility {
  const needs = manifest.targets[target]
  if (!needs) return { compatible: false, reason: 'target-unavailable' }
  if (!isVersionAtLeast(hostVersion, needs.minHostVersion))
    return { compatible: false, reason: 'host-too-old' }
  if (!isVersionAtLeast(runtimeApiVersion, needs.minRuntimeApi ?? manifest.minRuntimeApi)) {
    return { compatible: false, reason: 'runtime-too-old' }
  }
  return { compatible: true }
}
