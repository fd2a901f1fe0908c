import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { showDeleteNoteDialog } from './showDeleteNoteDialog.tsx'

/** Deletes the selected note for good, once its owner has agreed to that. */
export function deleteNotePermanently() {
  const id = RootStore.Get(QuenzoStore).curSelectedNote?.id
  if (!id) return
  void showDeleteNoteDialog({
    mode: 'single',
    onConfirm: (deleteAttachments) =>
      runWithToast(LegacyApi.notes.deleteMany.mutate({ ids: [id], deleteAttachments })),
  })
}
