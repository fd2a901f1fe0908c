import { taggedSong } from '../../service/music/taggedSong.ts'
import { expect, test } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'

test('a song plays on while people move about and read, until they sign out @phone', async ({
  page,
  visitor,
  account,
  isMobile,
}) => {
  await visitor.register(account)
  const title = 'The Wind in the Poplars and Other Evening Songs'
  const song = taggedSong({ title, artist: 'The Beans', seconds: 60 })
  const uploaded = await page.request.post('/api/file/upload', {
    multipart: { file: { name: 'song.mp3', mimeType: 'audio/mpeg', buffer: song } },
  })
  const { id } = await uploaded.json()
  await callElsewhere(page, 'note.create', { content: 'Listen', type: 'QUENZ', attachmentIds: [id] })
  await callElsewhere(page, 'note.create', {
    content: `# An article${'\n\nA line of an article that fills more than a page'.repeat(60)}`,
    type: 'NOTE',
  })
  await page.goto('/')
  await page.getByRole('button', { name: `Play · ${title}` }).click()

  const player = page.getByRole('region', { name: title })
  const pause = player.getByRole('button', { name: 'Pause' })
  await expect(pause).toBeVisible()
  await visitor.showSidebar()
  await page.getByRole('navigation').getByRole('link', { name: 'Notes' }).first().click()
  const article = page.getByRole('article').getByRole('heading', { name: 'An article' })
  if (isMobile) await article.tap()
  else await article.dblclick()
  await expect(page.getByRole('dialog', { name: 'An article' })).toBeVisible()
  await expect(player).toHaveAttribute('data-compact', { timeout: 10_000 })
  // Opens the player, and presses nothing in it.
  if (isMobile) await player.tap()
  else await player.hover()
  await expect(player).not.toHaveAttribute('data-compact')
  if (isMobile) {
    const isCut = await player.getByText(title).evaluate((text) => text.scrollWidth > text.clientWidth)
    expect(isCut).toBe(false)
  }
  await pause.click()
  await player.getByRole('button', { name: 'Play' }).click()
  await expect(pause).toBeVisible()
  if (!isMobile) {
    await page.mouse.move(0, 400)
    await expect(player).toHaveAttribute('data-compact')
  }
  await page.keyboard.press('Escape')
  await visitor.signOut()
  await expect(player).toBeHidden()
})
