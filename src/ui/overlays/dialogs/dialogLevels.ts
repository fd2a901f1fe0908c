export type DialogLevel = 'primary' | 'nested'

/** The classes that stack a dialog and its backdrop. The nested level lies above the primary one. */
export const dialogLevels: Record<DialogLevel, { backdrop: string; surface: string }> = {
  primary: { backdrop: 'overlay-dialog-backdrop', surface: 'overlay-dialog' },
  nested: { backdrop: 'overlay-nested-backdrop', surface: 'overlay-nested-dialog' },
}
