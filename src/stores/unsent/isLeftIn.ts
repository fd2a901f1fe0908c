import type { DraftAttachment } from './noteDrafts.ts'

/** Whether people have left a file in their note, and not deleted it with a part of the text. Shared pages ask it without drafts. */
export const isLeftIn = (text: string, { wasInText, path }: Pick<DraftAttachment, 'wasInText' | 'path'>) =>
  !wasInText || text.includes(path)
