import { onDemand } from '../ui/onDemand.tsx'

// Parts of a page that belong to another feature: tabs of the settings and of the recycle bin.

export const ImportPage = onDemand(async () => (await import('../transfer/import/ImportPage.tsx')).ImportPage)

export const ExportPanel = onDemand(
  async () => (await import('../transfer/export/ExportPanel.tsx')).ExportPanel,
)

export const BlogSettingsPage = onDemand(
  async () => (await import('../publishing/blog/settings/BlogSettingsPage.tsx')).BlogSettingsPage,
)

export const AboutSettings = onDemand(
  async () => (await import('../shell/updates/AboutSettings.tsx')).AboutSettings,
)

export const ResourceTrashTab = onDemand(
  async () => (await import('../resources/trash/ResourceTrashTab.tsx')).ResourceTrashTab,
)

export const AiSettings = onDemand(async () => (await import('../ai/settings/AiSettings.tsx')).AiSettings)

export const ImportAiConfigDialog = onDemand(
  async () => (await import('../ai/settings/import/ImportAiConfigDialog.tsx')).ImportAiConfigDialog,
)
