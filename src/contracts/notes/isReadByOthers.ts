import type { Time } from './note.ts'

export interface Sharing {
  isShare: boolean
  /** When its link ends. */
  shareExpiryDate?: Time | null
  publishedAt?: Time | null
}

/** Whether a note is on its owner's blog, or has a link that still opens it. */
export const isReadByOthers = ({ isShare, shareExpiryDate, publishedAt }: Sharing) =>
  Boolean(publishedAt) || (isShare && !(shareExpiryDate && new Date(shareExpiryDate).getTime() <= Date.now()))
