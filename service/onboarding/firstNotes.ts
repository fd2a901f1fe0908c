import type { Database } from '../database/openDatabase.ts'
import { writeNote } from '../notes/saveNote.ts'
import { firstNoteTexts } from './firstNoteTexts.ts'

const texts = new Map(Object.entries(firstNoteTexts))

/** In the first language of the browser that we have, as the page is. */
function inLanguage(accepted = '') {
  for (const code of accepted.toLowerCase().split(/\s*,\s*/)) {
    const [language = ''] = code.split(/[-;]/, 1)
    const notes = texts.get(/^zh-(?:tw|hk|mo|hant)/.test(code) ? 'zh-TW' : language)
    if (notes) return notes
  }
  return firstNoteTexts.en
}

/** Writes a short article and a list of things to do, for people who have written nothing yet. */
export async function writeFirstNotes(transaction: Database, ownerId: string, accepted?: string) {
  const { title, article, todo } = inLanguage(accepted)
  const published = await writeNote(transaction, ownerId, { type: 'NOTE', title, content: article })
  const list = await writeNote(transaction, ownerId, { type: 'QUENZ', content: todo })
  return { publishedNoteId: published.id, todoNoteId: list.id }
}
