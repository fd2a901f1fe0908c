import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { longestTitle, noteTitle } from '../../contracts/notes/noteTitle.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { changeNote, type SaveChange } from '../../transport/notes/noteChanges.ts'

/** What a command does to one note. */
export type Edit = (note: LegacyNote, save: SaveChange) => Promise<Note | null | undefined>

/**
 * How a place changes notes and tells people about it. `done` is the key of a text that confirms the change, `undo` takes a
 * note back to what it was. Resolves to the changed notes as they are now, without those whose change has failed.
 */
export type ChangeNotes = (
  notes: readonly LegacyNote[],
  edit: Edit,
  done?: string,
  undo?: Edit,
) => Promise<LegacyNote[]>

/** For menus: a message confirms the change, with the title of a single note, or says why it has failed. */
export const changeWithMessage: ChangeNotes = async (notes, edit, done, undo) => {
  const changed = await changeEach(notes, edit, changeNote)
  if (done && changed.length > 0) {
    const takeBack = undo && (() => changeEach(notes, undo, changeNote))
    const [note, ...others] = notes
    const title = undo && note && others.length === 0 && noteTitle(note.title, note.content)
    const text = translations.t(done)
    const start = title && startOfText(title, longestTitle)
    const named = start === title ? start : `${start}…`
    RootStore.Get(ToastPlugin).success(named ? `${text}: ${named}` : text, takeBack)
  }
  return changed
}

/** Larger batches would hold up the service's other requests. */
const batchSize = 100

export async function changeEach(
  notes: readonly LegacyNote[],
  edit: Edit,
  save: SaveChange,
  finishBatch?: () => void,
) {
  const changed: LegacyNote[] = []
  for (let start = 0; start < notes.length; start += batchSize) {
    const batch = notes.slice(start, start + batchSize)
    const results = await Promise.allSettled(
      batch.map(async (note) => {
        const saved = await edit(note, save)
        return saved ? toLegacyNote(saved) : note
      }),
    )
    finishBatch?.()
    changed.push(...results.flatMap((result) => (result.status === 'fulfilled' ? result.value : [])))
  }
  if (changed.length > 0) notifyCompanionActivity()
  return changed
}
