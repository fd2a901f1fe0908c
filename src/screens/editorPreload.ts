import { onDemand } from '../ui/onDemand.tsx'

/** The composer is larger than all that the first notes need. It loads once they are on screen. */
export const QuenzoEditor = onDemand(async () => (await import('../composer/QuenzoEditor.tsx')).QuenzoEditor)
