import type { BlogRecord, BlogSettings } from '../../../contracts/blog.ts'

export const mostLinks = 8

/** The members that the owner edits. The service refuses no other, but a record holds more than was changed. */
export const settingsOf = ({
  username,
  enabled,
  title,
  description,
  theme,
  colorMode,
  showAvatar,
  showName,
  seoTitle,
  seoDescription,
  links,
  commentsEnabled,
  hidePoweredBy,
  customDomain,
}: BlogRecord | BlogSettings): BlogSettings => ({
  username,
  enabled,
  title,
  description,
  theme,
  colorMode,
  showAvatar,
  showName,
  seoTitle,
  seoDescription,
  links,
  commentsEnabled,
  hidePoweredBy,
  customDomain,
})

export const areSame = (one: BlogSettings, other: BlogSettings) =>
  JSON.stringify(settingsOf(one)) === JSON.stringify(settingsOf(other))

/** The host of what somebody typed or pasted: without scheme and path. */
export const toHostName = (typed: string): string | null =>
  typed
    .trim()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*/s, '')
    .toLowerCase() || null
