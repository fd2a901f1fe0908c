import type { Page } from '@playwright/test'
import type { NoteListPage } from '../../src/contracts/notes/note.ts'
import type { TagRow } from '../../src/contracts/tags/tag.ts'
import { expect, newAccount, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { furnish } from '../furnished/furnish.ts'
import { askElsewhere, callElsewhere } from '../notes/writing.ts'
import { textFile } from '../resources/uploading.ts'
import { archive, chooseArchive, exportNotes, filesIn } from './moving.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

/** The page of the export says so, or each account has its own. */
const leftOut = new Set([
  ...['version', 'historyCount', 'commentCount', 'snapshotAt', 'publishedAt', 'showOnProfile'],
  ...['isShare', 'shareEncryptedUrl', 'shareTheme', 'shareShowAuthor', 'formerId'],
  // Read from the file once a page shows it.
  'song',
])

/** All that the service has of the notes, their files and tags, and their order, with numbers in place of the ids. */
async function contentsOf(page: Page) {
  const list: NoteListPage = await askElsewhere(page, 'note.list', { limit: 100 })
  const contents = {
    notes: await askElsewhere(page, 'note.exportPage'),
    tags: await askElsewhere(page, 'tag.tree'),
    order: list.items.map(({ id }) => id),
  }
  const numbers = new Map<string, string>()
  const numbered = JSON.stringify(contents, (name, value) => (leftOut.has(name) ? undefined : value)).replace(
    /(?:\/api\/file\/)?(?:[\da-f]{32}|[\da-f]{8}-[\da-f-]{27})/g,
    (id) => numbers.get(id) ?? numbers.set(id, `#${numbers.size}`).get(id) ?? '',
  )
  return JSON.parse(numbered)
}

async function upload(page: Page, file: ReturnType<typeof textFile>, more = {}) {
  const response = await page.request.post('/api/file/upload', { multipart: { file, ...more } })
  return response.json()
}

/** Adds what a year of notes lacks. */
async function writeMore(page: Page) {
  const tags: TagRow[] = await askElsewhere(page, 'tag.tree')
  const [first, ...others] = tags.filter(({ path }) => !path.includes('/')).map(({ id }) => id)
  await callElsewhere(page, 'tag.setIcon', { id: first, icon: '🌱' })
  await callElsewhere(page, 'tag.reorder', { ids: [...others, first] })
  const voice = { ...textFile('a: b?.webm'), mimeType: 'audio/webm' }
  const length = { audioDuration: '03:07', audioDurationSeconds: '187' }
  const recording = await upload(page, voice, { isUserVoiceRecording: 'true', ...length })
  const logo = await upload(page, picture('logo.png'))
  const cover = await upload(page, picture('cover.png'))
  const plan = await callElsewhere(page, 'note.create', {
    content: `Put it at files/logo.png ![](${logo.filePath})`,
    attachmentIds: [recording.id, logo.id],
  })
  const folder = await callElsewhere(page, 'resourceFolder.create', { name: 'Deep', parentPath: 'Plans' })
  await callElsewhere(page, 'attachment.move', { ids: [logo.id], folderId: folder.id })
  const article = await callElsewhere(page, 'note.create', {
    ...{ type: 'NOTE', title: 'With a cover', content: `See [that](/detail?id=${plan.id})` },
    references: [plan.id],
  })
  const metadata = { coverUrl: cover.filePath, expireAt: '2030-01-01T00:00:00.000Z' }
  const change = { metadata, isTop: true, updatedAt: '2050-01-01' }
  await callElsewhere(page, 'note.update', { id: article.id, baseVersion: 1, ...change })
}

test('an account that leaves in an archive comes into another as it was', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await furnish(page)
  await writeMore(page)
  const before = await contentsOf(page)
  await page.goto('/settings?tab=export')
  const files = await filesIn(await exportNotes(visitor))

  // The page still asks for this and that, and would be refused.
  await page.goto('about:blank')
  await page.context().clearCookies()
  await visitor.register(newAccount())
  await page.goto('/settings?tab=import')
  // People unpack their backups, and pack them again.
  await chooseArchive(page, visitor, 'Quenzo', archive(files))
  await visitor.button('start-background-import').click()
  await expect(page.getByText(visitor.text('import-completed'))).toBeVisible()
  expect(await contentsOf(page)).toEqual(before)
})
