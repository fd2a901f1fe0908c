import { observable } from 'mobx'
import { currentDraft } from '../../composer/drafts/draftsSetAside.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { event } from '../../transport/event.ts'
import { changeNote } from '../../transport/notes/noteChanges.ts'
import { restoreVersion } from '../../transport/notes/noteMutations.ts'

/** By note: how often a version was restored. An editor that is open then must load the note anew. */
export const restoredNotes = observable.map<string, number>()

/** Unsent words become a version of their own first: the next send would otherwise undo the restored one. */
export async function restoreNoteVersion(id: string, version: number) {
  const unsent = findDraft(id)?.content
  await changeNote(restoreVersion, { id, version, unsent }, { quiet: true })
  const { id: draftId = '', content } = findDraft(id) ?? {}
  // People who have closed the history meanwhile and written on keep their text. Sending it compares it with the restored one.
  if (content !== unsent) return
  noteDrafts.removeEditDraft(draftId)
  restoredNotes.set(id, (restoredNotes.get(id) ?? 0) + 1)
}

function findDraft(noteId: string) {
  event.emit('editor:flush')
  return currentDraft(noteId)
}
