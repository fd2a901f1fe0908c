import type { InstallationSummary } from '../../contracts/apps/marketplace/installation.ts'

export type DetailAction = 'unavailable' | 'install' | 'reinstall' | 'manage' | 'update'

type Installation = Pick<InstallationSummary, 'state' | 'activeReleaseId'>

/** Returns the action of the main button on an App's page. */
export function detailActionFor(
  installation: Installation | undefined,
  listedReleaseId: string,
  isCompatible: boolean,
): DetailAction {
  if (!isCompatible || installation?.state === 'REVOKED' || installation?.state === 'SUSPENDED') {
    return 'unavailable'
  }
  if (!installation) return 'install'
  if (installation.state === 'UNINSTALLED') return 'reinstall'
  return installation.activeReleaseId === listedReleaseId ? 'manage' : 'update'
}
