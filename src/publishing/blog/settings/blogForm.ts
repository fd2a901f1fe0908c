import { usernamePattern } from '../../../contracts/accounts/username.ts'
import type { BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'
import { toDomain } from '../../../contracts/publishing/domain.ts'
import { isWebAddress, linkAddress } from '../../../contracts/publishing/linkAddress.ts'
import { errorCode } from '../../../transport/errorCode.ts'

export const mostLinks = 8

export interface Problem {
  /** Without one, the message stands beside the save button. */
  field?: 'username' | 'title' | 'linkNames' | 'linkAddresses' | 'customDomain'
  /** A translation key. */
  text: string
}

/** What the service would refuse. */
export function findProblem({
  username,
  title,
  links,
  customDomain,
}: Pick<BlogSettings, 'username' | 'title' | 'links' | 'customDomain'>): Problem | undefined {
  if (!usernamePattern.test(username)) return { field: 'username', text: 'blog-username-requirements' }
  if (!title.trim()) return { field: 'title', text: 'blog-title-required' }
  if (links.some(({ label }) => !label.trim())) return { field: 'linkNames', text: 'token-name-required' }
  if (!links.every(({ url }) => isLinkAddress(url))) {
    return { field: 'linkAddresses', text: 'link-address-incomplete' }
  }
  if (customDomain && !toDomain(toHostName(customDomain) ?? '')) {
    return { field: 'customDomain', text: 'link-address-incomplete' }
  }
}

/** The service's message names what is taken. */
export function problemAfter(error: unknown): Problem {
  if (errorCode(error) !== 'CONFLICT') return { text: 'blog-save-failed' }
  return /domain/i.test(String(error))
    ? { field: 'customDomain', text: 'domain-in-use' }
    : { field: 'username', text: 'username-taken' }
}

/** The editable fields of a record. */
export const settingsOf = ({
  author,
  followerCount,
  followingCount,
  isFollowing,
  isOwner,
  updatedAt,
  formerNames,
  ...settings
}: BlogRecord): BlogSettings => settings

/** Whether the service takes an address, and completes it if needed. */
export const isLinkAddress = (typed: string) => isWebAddress(linkAddress(typed))

/** Strips scheme and path from user input. */
export const toHostName = (typed: string): string | null =>
  typed
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*/s, '') || null
