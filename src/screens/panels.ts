import { onDemand } from '../ui/onDemand.tsx'

// Parts of a page that belong to another feature.

export const ResourceTrashTab = onDemand(
  async () => (await import('../resources/trash/ResourceTrashTab.tsx')).ResourceTrashTab,
)
