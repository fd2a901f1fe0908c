import type { Page } from '@playwright/test'
import type { Note } from '../../src/contracts/notes/note.ts'
import type { EditDraft } from '../../src/stores/unsent/noteDrafts.ts'
import { expect } from '../fixtures.ts'
import type { Life } from './randomLife.ts'
import { askElsewhere } from './writing.ts'

/**
 * Sends all that waits. Returns what is then wrong: each word must be there once, and after the one that it was written after,
 * and each picture in one note.
 */
export async function findLosses(life: Life): Promise<string[]> {
  await sendAll(life)
  return [
    ...(await findLostWords(life)),
    ...(await findChangedPhrases(life)),
    ...(await findLostPictures(life)),
  ]
}

async function findChangedPhrases({ page, words }: Life): Promise<string[]> {
  const texts = (await allNotes(page)).map(({ content }) => content.replace(/\\(?=[!-/:-@[-`{-~])/g, ''))
  return words.flatMap(({ text, phrase }) => {
    const [note] = texts.filter((content) => content.includes(text))
    return !note || note.includes(phrase) ? [] : [`“${phrase}” has changed: ${note}`]
  })
}

async function findLostPictures({ page, pictures }: Life): Promise<string[]> {
  const sent = (await allNotes(page)).map(({ attachments }) => attachments.map(({ name }) => name))
  const unsaved = `${await stored(page, 'editModeAttachments')} ${(await waitingFiles(page)).map(({ name }) => name)}`
  return pictures.flatMap((name) => {
    const places = sent.flat().filter((other) => other === name).length
    return places === 1 || (places === 0 && unsaved.includes(name)) ? [] : [`${name} is in ${places} notes`]
  })
}

async function findLostWords(life: Life): Promise<string[]> {
  const notes = await wordsOfNotes(life)
  const isThere = (word = '') => life.words.some(({ text }) => text === word)
  return life.words.flatMap(({ text, previous }) => {
    const places = notes.flatMap((words) => words.filter((word) => word === text).map(() => words))
    if (places.length !== 1) return [`${text} is there ${places.length} times`]
    const [before = ''] = places[0]?.join(' ').split(text) ?? []
    return !isThere(previous) || before.includes(previous ?? '') ? [] : [`${text} doesn't follow ${previous}`]
  })
}

async function sendAll(life: Life) {
  const context = life.page.context()
  await life.reconnect()
  await Promise.all(context.pages().map((tab) => tab.unrouteAll({ behavior: 'ignoreErrors' })))
  while (context.pages().length > 1) await life.closeTab()
  await life.closeTab()
  const { page, visitor, writer } = life
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.waitForLoadState('networkidle')
  await expect(async () => {
    await life.signInAgain()
    await expect(writer.card(visitor.text('offline-status'))).toHaveCount(0)
    if (/w\d+x|p\d+p/.test(await page.locator('.composer').innerHTML({ timeout: 5000 }))) {
      await writer.text.click()
      await writer.send()
    }
    const waiting = await stored(page, 'createModeNote', 'createModeAttachments', 'sentNotes', 'offlineNotes')
    expect(waiting.join()).not.toMatch(/w\d+x|p\d+p/)
    expect((await waitingFiles(page)).filter(({ noteId }) => noteId === '')).toEqual([])
  }).toPass()
}

const stored = (page: Page, ...keys: string[]): Promise<string[]> =>
  page.evaluate(
    (keys) =>
      Object.entries(localStorage).flatMap(([name, value]) =>
        keys.some((key) => name.startsWith(key)) ? value : [],
      ),
    keys,
  )

/** Files that are not uploaded yet, with the note that they are for. */
const waitingFiles = (page: Page): Promise<{ name: string; noteId: string }[]> =>
  page.evaluate(async () => {
    // Opened before the page has made it, it would stay without its store.
    const databases = await indexedDB.databases()
    if (!databases.some(({ name }) => name === 'quenzo-waiting-files')) return []
    const opening = indexedDB.open('quenzo-waiting-files')
    await new Promise((resolve) => Object.assign(opening, { onsuccess: resolve }))
    const reading = opening.result.transaction('files').objectStore('files').getAll()
    await new Promise((resolve) => Object.assign(reading, { onsuccess: resolve }))
    opening.result.close()
    return reading.result.map(({ file, noteId }) => ({ name: file.name, noteId }))
  })

async function allNotes(page: Page): Promise<Note[]> {
  const lists: { items: Note[] }[] = await Promise.all(
    [false, true].map((archived) => askElsewhere(page, 'note.list', { archived, limit: 100 })),
  )
  return lists.flatMap(({ items }) => items)
}

/** Unsaved changes, which the next edit of a note shows, count as its words. */
async function wordsOfNotes({ page }: Life): Promise<string[][]> {
  const drafts: EditDraft[] = (await stored(page, 'editModeNotes')).flatMap((list) => JSON.parse(list))
  return (await allNotes(page)).map(({ id, content }) => {
    const changes = drafts.filter((draft) => (draft.noteId ?? draft.id) === id)
    const added = changes.flatMap((draft) => wordsIn(draft.content))
    return [...wordsIn(content), ...new Set(added.filter((word) => !content.includes(word)))]
  })
}

const wordsIn = (text: string): string[] => text.match(/w\d+x/g) ?? []
