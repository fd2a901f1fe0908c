import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BlogRecord } from '../../../contracts/publishing/blog.ts'
import { pageUser } from '../../../transport/session/deviceOwner.ts'
import { settingsOf } from './blogForm.ts'
import { forgetBlogChanges, keepBlogChanges, withKeptChanges } from './keptBlogChanges.ts'

const link = (label: string) => ({ label, url: `https://${label}.example` })

const record: BlogRecord = {
  username: 'ann',
  enabled: true,
  title: 'Tides',
  description: '',
  theme: 'paper',
  colorMode: 'light',
  showAvatar: true,
  showName: true,
  seoTitle: null,
  seoDescription: null,
  links: [link('a')],
  commentsEnabled: true,
  hidePoweredBy: false,
  customDomain: null,
  closedNames: [],
  formerNames: [],
  author: { name: 'Ann', image: '' },
  followerCount: 0,
  followingCount: 0,
  isFollowing: false,
  isOwner: true,
  updatedAt: new Date(0),
}

beforeEach(() => {
  pageUser.set('ann')
  vi.useFakeTimers({ toFake: ['Date'], now: 5000 })
})

afterEach(() => {
  forgetBlogChanges()
  pageUser.set('')
  vi.useRealTimers()
})

test.each([
  { savedElsewhere: 'after', title: 'Saved elsewhere' },
  { savedElsewhere: 'before', title: 'Typed here' },
])('settings saved elsewhere $savedElsewhere the changes here show "$title"', ({ savedElsewhere, title }) => {
  const typed = { title: 'Typed here', description: 'Boats', links: [link('a'), link('b')] }
  keepBlogChanges(settingsOf(record), { ...settingsOf(record), ...typed })
  const stored = {
    ...record,
    title: 'Saved elsewhere',
    theme: 'retro' as const,
    links: [link('a'), link('c')],
    updatedAt: new Date(savedElsewhere === 'after' ? 6000 : 4000),
  }
  const filled = withKeptChanges(stored)
  expect(filled).toMatchObject({ title, description: 'Boats', theme: 'retro' })
  expect(filled.links.map(({ label }) => label).sort()).toEqual(['a', 'b', 'c'])
})
