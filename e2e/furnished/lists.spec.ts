import { globSync } from 'node:fs'
import { expect, test } from '../accounts/journey.ts'
import { furnish } from './furnish.ts'
import { unreadable } from './unreadable.ts'
import { type WrittenNote, yearOfNotes } from './yearOfNotes.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

const isListed = ({ state }: WrittenNote) => state !== 'archived' && state !== 'trashed'

const lists = {
  '/': (note: WrittenNote) => isListed(note) && note.type === 'QUENZ',
  '/notes': (note: WrittenNote) => isListed(note) && note.type === 'NOTE',
  '/all': isListed,
  '/archived': ({ state }: WrittenNote) => state === 'archived',
  '/trash': ({ state }: WrittenNote) => state === 'trashed',
}

/** Styles stay when people move on to other pages, so that those of any page may meet these cards. */
const allStyles = globSync('*.css', { cwd: 'dist/assets' })
  .map((file) => `@import "/assets/${file}";`)
  .join('\n')

test('after a year of use, every card of every list can be read', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await furnish(page)
  // High enough for all notes: a list only mounts those near the window.
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height: 9000 })
  for (const [path, shows] of Object.entries(lists)) {
    await page.goto(path, { waitUntil: 'networkidle' })
    await page.addStyleTag({ content: allStyles })
    const words = yearOfNotes.filter(shows).map(({ shown }) => shown)
    expect(words.length).toBeGreaterThan(0)
    await expect.poll(() => page.evaluate(unreadable, words), path).toEqual([])
  }
})
