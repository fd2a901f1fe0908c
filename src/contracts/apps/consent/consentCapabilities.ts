/*
 * Merges the permissions of the whole App with those of one target into two lists without
 * duplicates or overlap.
 */
import type { AppManifest } from '../manifest/manifestFields.ts'
import type { AppTarget, Capability } from '../vocabulary.ts'

export interface ConsentCapabilities {
  /** The App does not run without these. */
  required: Capability[]
  optional: Capability[]
}

/** What an App asks for on a target. */
export function consentCapabilitiesFor(
  { permissions, targets }: Pick<AppManifest, 'permissions' | 'targets'>,
  target: AppTarget,
): ConsentCapabilities {
  const needs = targets[target]
  // An undeclared target asks for nothing, even if the App has general permissions.
  if (!needs) return { required: [], optional: [] }
  // Required wins: a capability that is optional for the App but required by the target is listed
  // as required only.
  const required = new Set([...permissions.required, ...needs.permissions])
  const optional = new Set([...permissions.optional, ...needs.optionalPermissions])
  return {
    required: [...required],
    optional: [...optional].filter((capability) => !required.has(capability)),
  }
}
