import { onDemand } from '../controls/onDemand.tsx'

/** Lets people drag rows that are on screen already. Its 30 KB would hold up the first note. */
export const RowDrag = onDemand(async () => (await import('./DragLayer.tsx')).DragLayer)
