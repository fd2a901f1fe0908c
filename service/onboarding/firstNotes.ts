import type { Database } from '../database/openDatabase.ts'
import { writeNote } from '../notes/saveNote.ts'
import { firstNoteTexts } from './firstNoteTexts.ts'

const texts = new Map(Object.entries(firstNoteTexts))

/** Writes a short article and a list of things to do, for people who have written nothing yet. */
export async function writeFirstNotes(transaction: Database, ownerId: string, language = 'en') {
  const { title, article, todo } = texts.get(language) ?? firstNoteTexts.en
  const published = await writeNote(transaction, ownerId, { type: 'NOTE', title, content: article })
  const list = await writeNote(transaction, ownerId, { type: 'QUENZ', content: todo })
  return { publishedNoteId: published.id, todoNoteId: list.id }
}
