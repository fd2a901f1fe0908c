import type { BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'

export const mostLinks = 8

/** What the owner edits of a record. */
export const settingsOf = ({
  author,
  followerCount,
  followingCount,
  isFollowing,
  isOwner,
  updatedAt,
  ...settings
}: BlogRecord): BlogSettings => settings

export const isUnchanged = (settings: BlogSettings, record: BlogRecord) =>
  JSON.stringify(settings) === JSON.stringify(settingsOf(record))

/** Whether a link may lead there. */
export const isWebAddress = (url: string) => /^https?:/i.test(url) && URL.canParse(url)

/** The host of what somebody typed or pasted: without scheme and path. */
export const toHostName = (typed: string): string | null =>
  typed
    .trim()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*/s, '')
    .toLowerCase() || null
