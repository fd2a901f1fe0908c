import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { callElsewhere } from '../notes/writing.ts'

/** Switches the blog of the page's user on. Returns its name. */
export async function openBlog(page: Page, changes = {}): Promise<string> {
  const username = `b${randomUUID().replaceAll('-', '').slice(0, 12)}`
  await callElsewhere(page, 'blog.update', {
    username,
    enabled: true,
    title: 'Tea and tides',
    description: 'Notes from the coast.',
    theme: 'paper',
    colorMode: 'light',
    showAvatar: true,
    showName: true,
    links: [],
    commentsEnabled: true,
    hidePoweredBy: false,
    customDomain: null,
    ...changes,
  })
  return username
}

/** Writes a note and publishes it. Returns its token. */
export async function publish(page: Page, content: string, note = {}): Promise<string> {
  const { id } = await callElsewhere(page, 'note.create', { content, ...note })
  const post = await callElsewhere(page, 'note.setProfilePublication', { id, published: true })
  return post.shareEncryptedUrl ?? ''
}
