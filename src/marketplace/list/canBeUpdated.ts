import type { InstallationSummary } from '../../contracts/apps/marketplace/installation.ts'
import type { MarketplaceApp } from '../../contracts/apps/marketplace/marketplace.ts'

const updatable: readonly InstallationSummary['state'][] = ['ENABLED', 'DISABLED', 'PENDING_RECONSENT']

/** Whether "update all" can do something for an App. An update that already waits for the user is left out. */
export const canBeUpdated = (
  { releaseId }: Pick<MarketplaceApp, 'releaseId'>,
  installation: InstallationSummary | undefined,
): boolean =>
  installation !== undefined &&
  updatable.includes(installation.state) &&
  installation.activeReleaseId !== releaseId &&
  installation.pendingReleaseId !== releaseId
