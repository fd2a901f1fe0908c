import type { PendingUpdate, StageUpgradeResult } from '../../contracts/apps/marketplace/installation.ts'

export interface UpdateAllCounts {
  updated: number
  /** Updates that need new permissions and wait for the user's consent. */
  reviewRequired: number
  failed: number
}

/** Updates Apps one by one, and continues after a failure. */
export async function stageAllUpdates(
  updates: readonly PendingUpdate[],
  stage: (update: PendingUpdate) => Promise<StageUpgradeResult>,
  onProgress?: (completed: number, total: number) => void,
): Promise<UpdateAllCounts> {
  const counts = { updated: 0, reviewRequired: 0, failed: 0 }
  for (const [index, update] of updates.entries()) {
    try {
      const { requiresConfirmation } = await stage(update)
      counts[requiresConfirmation ? 'reviewRequired' : 'updated'] += 1
    } catch {
      counts.failed += 1
    }
    onProgress?.(index + 1, updates.length)
  }
  return counts
}
