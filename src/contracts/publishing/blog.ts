import type { NoteKind, Time } from '../notes/note.ts'

export interface BlogHomeInput {
  slug: string
  page: number
  kind: 'all' | 'articles' | 'notes'
  query?: string
  tag?: string
  year?: number
  /** The reader's, in minutes as JavaScript has it. Posts are dated by their clock. */
  timezoneOffset?: number
}

export type BlogTheme = 'paper' | 'timeline' | 'retro'
export type BlogColorMode = 'light' | 'dark'

/** What owners change of their blog. */
export interface BlogSettings {
  /** The account's own, and the blog's address; empty until chosen. */
  username: string
  /** Whether the blog is public. */
  enabled: boolean
  title: string
  description: string
  theme: BlogTheme
  /** The default for visitors. */
  colorMode: BlogColorMode
  showAvatar: boolean
  showName: boolean
  seoTitle: string | null
  seoDescription: string | null
  links: { label: string; url: string }[]
  commentsEnabled: boolean
  hidePoweredBy: boolean
  customDomain: string | null
  /** Former usernames whose links don't lead to the blog. */
  closedNames: string[]
}

/** A blog as its readers see it. */
export interface BlogProfile extends Omit<BlogSettings, 'enabled' | 'customDomain' | 'closedNames'> {
  /** Without what the owner hides. */
  author: { name: string; image: string }
  followerCount: number
  followingCount: number
  /** Whether the reader follows the blog, and whether it is theirs. */
  isFollowing: boolean
  isOwner: boolean
  /** Of the reader who is signed in. */
  readerId?: string
  updatedAt: Time
}

/** The owner's answer. The blog page shows a saved one in place of its profile. */
export interface BlogRecord extends BlogSettings, BlogProfile {
  /** Usernames that were the blog's address before, the latest first. They stay the account's. */
  formerNames: string[]
}

/** Another person's blog that a user follows. */
export interface FollowedBlog {
  username: string
  title: string
  /** Empty if the blog hides it. */
  image: string
}

export interface BlogDomainStatus {
  /** The saved custom domain. */
  domain: string | null
  verified: boolean
  /** The host name to which the domain must point. */
  target: string
}

export interface BlogPostSummary {
  /** Of the link under which the post is read. */
  token: string
  /** Empty for a short note without one. */
  title: string
  type: NoteKind
  publishedAt: Time
  /** Of its text. */
  updatedAt: Time
  readingMinutes: number
  excerpt: string
  tags: { path: string; name: string }[]
}

export interface BlogHome {
  /** Null when there is no public blog under the name. */
  profile: BlogProfile | null
  counts: { all: number; articles: number; notes: number }
  facets: {
    tags: { path: string; name: string; count: number }[]
    years: { year: number; count: number }[]
  }
  posts: BlogPostSummary[]
  totalPages: number
  canManage: boolean
}

export interface BlogComment {
  id: string
  content: string
  createdAt: Time
  author: { name: string; image: string }
  /** Whether the blog's owner wrote it. Others can have the same name and picture. */
  isByOwner: boolean
  /** Allowed for the author and for the blog's owner. */
  canDelete: boolean
}

/** What search engines and previews are told of a blog, or of one post. */
export interface BlogSeo {
  kind: 'blog' | 'article'
  title: string
  /** Of a post: the blog's title. */
  siteTitle?: string
  description: string
  /** A path on the service. */
  image?: string
  publishedAt?: string
  updatedAt: string
  author?: string
}
