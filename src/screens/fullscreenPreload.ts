import { onDemand } from '../ui/onDemand.tsx'

/** People who point at the card of an article will probably open it. */
export const FullscreenEditor = onDemand(
  async () => (await import('../feed/fullscreen/FullscreenEditor.tsx')).FullscreenEditor,
)
