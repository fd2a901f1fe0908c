import { onDemand } from '../ui/onDemand.tsx'

// What models suggest for notes and tags.

export const AutoTagDialog = onDemand(
  async () => (await import('../ai/suggestions/AutoTagDialog.tsx')).AutoTagDialog,
)

export const AutoEmojiDialog = onDemand(
  async () => (await import('../ai/suggestions/AutoEmojiDialog.tsx')).AutoEmojiDialog,
)
