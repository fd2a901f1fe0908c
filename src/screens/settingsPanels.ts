import { onDemand } from '../ui/onDemand.tsx'

// Tabs and dialogs of the settings that belong to another feature. Apart from other panels, which load with the notes.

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

export const AiSettings = onDemand(async () => (await import('../ai/settings/AiSettings.tsx')).AiSettings)

export const ToolbarSettings = onDemand(
  async () => (await import('../ai/settings/desktop/ToolbarSettings.tsx')).ToolbarSettings,
)

export const ImportAiConfigDialog = onDemand(
  async () => (await import('../ai/settings/import/ImportAiConfigDialog.tsx')).ImportAiConfigDialog,
)
