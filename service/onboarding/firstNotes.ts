import type { Database } from '../database/openDatabase.ts'
import { writeNote } from '../notes/saveNote.ts'
import { firstNoteTexts } from './firstNoteTexts.ts'

const texts = new Map(Object.entries(firstNoteTexts))

function inLanguage(accepted = '') {
  const [language = ''] = accepted.toLowerCase().split(/[-,;]/, 1)
  const isTraditional = /^zh-(?:tw|hk|mo|hant)/i.test(accepted)
  return texts.get(isTraditional ? 'zh-TW' : language) ?? firstNoteTexts.en
}

/** Writes a short article and a list of things to do, for people who have written nothing yet. */
export async function writeFirstNotes(transaction: Database, ownerId: string, accepted?: string) {
  const { title, article, todo } = inLanguage(accepted)
  const published = await writeNote(transaction, ownerId, { type: 'NOTE', title, content: article })
  const list = await writeNote(transaction, ownerId, { type: 'QUENZ', content: todo })
  return { publishedNoteId: published.id, todoNoteId: list.id }
}
