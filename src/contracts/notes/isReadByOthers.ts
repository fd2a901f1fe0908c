import type { Note } from './note.ts'

interface Sharing extends Pick<Note, 'isShare'>, Partial<Pick<Note, 'showOnProfile'>> {}

/** Whether a note has a link or is on its owner's blog. */
export const isReadByOthers = ({ isShare, showOnProfile = false }: Sharing) => isShare || showOnProfile
