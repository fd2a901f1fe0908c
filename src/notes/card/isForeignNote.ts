import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'

/** Whether somebody else wrote a note, which is read-only then. In lists of one's own, notes don't name their writer. */
export const isForeignNote = (
  { accountId, originURL }: Pick<LegacyNote, 'accountId' | 'originURL'>,
  userId: string,
) => originURL !== undefined || (accountId !== null && accountId !== userId)
