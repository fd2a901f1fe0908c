import { onDemand } from '../ui/onDemand.tsx'

// Dialogs that one feature opens of another.

export const ShareDialog = onDemand(
  async () => (await import('../publishing/share/ShareDialog.tsx')).ShareDialog,
)

export const ResourceShareDialog = onDemand(
  async () => (await import('../publishing/files/ResourceShareDialog.tsx')).ResourceShareDialog,
)

export const TwoFactorCodeForm = onDemand(
  async () => (await import('../session/TwoFactorForms.tsx')).TwoFactorCodeForm,
)
