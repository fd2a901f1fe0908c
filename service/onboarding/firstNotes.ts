import type { Database } from '../database/openDatabase.ts'
import { createNote } from '../notes/saveNote.ts'
import { firstNoteTexts } from './firstNoteTexts.ts'

const texts = new Map(Object.entries(firstNoteTexts))

function inLanguage(accepted = '') {
  const [language = ''] = accepted.toLowerCase().split(/[-,;]/, 1)
  const isTraditional = /^zh-(?:tw|hk|mo|hant)/i.test(accepted)
  return texts.get(isTraditional ? 'zh-TW' : language) ?? firstNoteTexts.en
}

/** Writes a short article and a list of things to do, for people who have written nothing yet. */
export async function writeFirstNotes(database: Database, ownerId: string, accepted?: string) {
  const { title, article, todo } = inLanguage(accepted)
  const published = await createNote(database, ownerId, { type: 'NOTE', title, content: article })
  const list = await createNote(database, ownerId, { type: 'QUENZ', content: todo })
  return { publishedNoteId: published.id, todoNoteId: list.id }
}
