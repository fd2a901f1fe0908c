import type { BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'

export const mostLinks = 8

/** The editable fields of a record. */
export const settingsOf = ({
  author,
  followerCount,
  followingCount,
  isFollowing,
  isOwner,
  updatedAt,
  ...settings
}: BlogRecord): BlogSettings => settings

/** Rejects schemes such as `javascript:`. */
export const isWebAddress = (url: string) => /^https?:/i.test(url) && URL.canParse(url)

/** Strips scheme and path from user input. */
export const toHostName = (typed: string): string | null =>
  typed
    .trim()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*/s, '')
    .toLowerCase() || null
