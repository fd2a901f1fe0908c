import { observable } from 'mobx'
import { currentDraft } from '../../composer/drafts/draftsSetAside.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'
import { restoreVersion } from '../../transport/notes/noteMutations.ts'

/** By note: how often a version was restored. An editor that is open then must load the note anew. */
export const restoredNotes = observable.map<string, number>()

/** Unsent words become a version of their own first: the next send would otherwise undo the restored one. */
export async function restoreNoteVersion(id: string, version: number) {
  const draft = currentDraft(id)
  if (draft) await changeNote(editText, { id, edit: () => draft.content }, { quiet: true })
  await changeNote(restoreVersion, { id, version }, { quiet: true })
  if (draft) noteDrafts.removeEditDraft(draft.id)
  restoredNotes.set(id, (restoredNotes.get(id) ?? 0) + 1)
}
