import { onDemand } from '../ui/onDemand.tsx'

// Parts of a page that belong to another feature.

/** What the recycle bin holds besides notes. */
export const trashPanels = {
  apps: onDemand(async () => (await import('../resources/trash/AppDataTrashTab.tsx')).AppDataTrashTab),
  resources: onDemand(async () => (await import('../resources/trash/ResourceTrashTab.tsx')).ResourceTrashTab),
}

/** In an empty tab of the recycle bin. */
export const FilledTrashTabs = onDemand(
  async () => (await import('../resources/trash/FilledTrashTabs.tsx')).FilledTrashTabs,
)
