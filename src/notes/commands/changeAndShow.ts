import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { type ChangeNotes, changeWithMessage, type Edit } from './changeNotes.ts'

/** For places that show the note themselves: `show` gets it after each change, and when that is taken back. */
export function changeAndShow(show: (note: LegacyNote) => void): ChangeNotes {
  const shown =
    (edit: Edit): Edit =>
    async (note, save) => {
      const saved = await edit(note, save)
      if (saved) show(toLegacyNote(saved))
      return saved
    }
  return (notes, edit, done, undo) => changeWithMessage(notes, shown(edit), done, undo && shown(undo))
}
