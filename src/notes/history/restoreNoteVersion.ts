import { observable } from 'mobx'
import { currentDraft } from '../../composer/drafts/draftsSetAside.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { inTurn } from '../../transport/notes/inTurn.ts'

/** By note: how often a version was restored. An editor that is open then must load the note anew. */
export const restoredNotes = observable.map<string, number>()

/** Unsent words become a version of their own first: the next send would otherwise undo the restored one. */
export async function restoreNoteVersion(noteId: string, version: number) {
  const store = RootStore.Get(QuenzoStore)
  const { notes } = LegacyApi
  const { id: draftId = '', content: draft } = currentDraft(noteId) ?? {}
  await inTurn(noteId, async () => {
    const live = await notes.detail.mutate({ id: noteId })
    if (draft !== undefined && draft !== live?.content) {
      await notes.upsert.mutate({ id: noteId, content: draft })
    }
    await notes.restoreNoteVersion.mutate({ noteId, version })
  })
  if (draft !== undefined) noteDrafts.removeEditDraft(draftId)
  restoredNotes.set(noteId, (restoredNotes.get(noteId) ?? 0) + 1)
  store.updateTicker += 1
}
