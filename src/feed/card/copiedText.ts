import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'

/** What a copy of a note holds: its text, and below it where its files are. */
export const copiedText = ({ content, attachments }: Pick<LegacyNote, 'content' | 'attachments'>) =>
  `${content}\n${attachments.map(({ path }) => apiUrl(path)).join('\n')}`
