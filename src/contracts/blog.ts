import type { NoteKind, Time } from './note.ts'

export interface BlogHomeInput {
  slug: string
  page: number
  kind: 'all' | 'articles' | 'notes'
  query?: string
  tag?: string
  year?: number
}

/** A user's settings for their own blog. */
export interface BlogSettings {
  /** The blog's slug; empty while it is not public. */
  username: string
}

interface BlogProfile {
  username: string
  title: string
  description: string
  seoTitle: string | null
  seoDescription: string | null
  theme: 'paper' | 'timeline' | 'retro'
  /** The default for visitors. */
  colorMode: 'light' | 'dark'
  author: { name: string; image: string | null }
  showAvatar: boolean
  showName: boolean
  followerCount: number
  followingCount: number
  isFollowing: boolean
  isOwner: boolean
  links: { label: string; url: string }[]
  hidePoweredBy: boolean
  updatedAt: Time
}

interface BlogPostSummary {
  token: string
  title: string
  type: NoteKind
  publishedAt: Time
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
