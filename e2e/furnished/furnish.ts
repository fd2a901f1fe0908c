import type { Page } from '@playwright/test'
import { picture } from '../composer/picture.ts'
import { callElsewhere } from '../notes/writing.ts'
import { openBlog, publish } from '../publishing/blogging.ts'
import { textFile, uploadElsewhere } from '../resources/uploading.ts'
import { type WrittenNote, yearOfNotes } from './yearOfNotes.ts'

const day = 24 * 60 * 60_000

/**
 * Fills the account of the page's user as a year of use does: notes, files, folders, a blog, conversations, links for
 * others. What a new part of the application keeps for people belongs here too. The service needs `hasDemoModel`.
 * Returns the addresses of pages that show one thing, by the path that `pages` has for them.
 */
export async function furnish(page: Page) {
  const ids: string[] = []
  for (const [index, note] of yearOfNotes.entries()) {
    // More of them are recent, and some from the last days.
    const age = 365 * (index / yearOfNotes.length) ** 2
    ids.push(await write(page, note, new Date(Date.now() - age * day)))
  }
  await callElsewhere(page, 'resourceFolder.create', { name: 'Plans', parentPath: '' })
  const fileId = await uploadElsewhere(
    page,
    textFile('A plan with a rather long name, which needs two lines.txt'),
  )
  const file = await callElsewhere(page, 'resourceShare.share', { id: fileId, isCancel: false })

  const blog = await openBlog(page)
  const post = await publish(page, '# Green tea\n\nSteep it slowly. #tea', { type: 'NOTE' })

  const conversation = await ask(page, '/echo When does the ferry leave?')
  await callElsewhere(page, 'aiKey.setBinding', { feature: 'embedding', modelId: 'demo' })
  const { shareToken } = await callElsewhere(page, 'conversation.setShare', {
    id: conversation,
    shared: true,
  })
  return {
    '/detail/*': `/detail?id=${ids[0]}`,
    '/share/:id': `/share/${post}`,
    '/share/file/:token': `/share/file/${file.shareEncryptedUrl}`,
    '/ai-share/:id': `/ai-share/${shareToken}`,
    '/@:slug/n/:id': `/@${blog}/n/${post}`,
    '/@:slug/*': `/@${blog}`,
    '/blog/*': `/blog/${blog}`,
  }
}

/** Asks the assistant and returns the id of the conversation. */
async function ask(page: Page, text: string): Promise<string> {
  const messages = [{ id: 'first', role: 'user', parts: [{ type: 'text', text }] }]
  const answer = await page.request.post('/api/chat', { data: { messages }, failOnStatusCode: true })
  return answer.headers()['x-conversation-id'] ?? ''
}

async function write(page: Page, { content, type, files = [], state }: WrittenNote, createdAt: Date) {
  const attachmentIds: string[] = []
  for (const name of files)
    attachmentIds.push(await uploadElsewhere(page, name.endsWith('.png') ? picture(name) : textFile(name)))
  const { id } = await callElsewhere(page, 'note.create', { content, type, attachmentIds })
  await callElsewhere(page, 'note.update', { id, baseVersion: 1, createdAt, isTop: state === 'pinned' })
  if (state === 'archived') await callElsewhere(page, 'note.archive', { id })
  if (state === 'trashed') await callElsewhere(page, 'note.trash', { id })
  return id
}
