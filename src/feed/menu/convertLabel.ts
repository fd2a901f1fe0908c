import { NoteType } from '../../contracts/legacyNote.ts'

/** Names what a note of this type can be made into. */
export const convertLabel = (type: NoteType, t: (key: string) => string) =>
  `${t('convert-to')} ${t(type === NoteType.NOTE ? 'quenzo' : 'note')}`
