import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { translations } from '../../texts/translations.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { readErrorMessage } from '../../transport/readErrorMessage.ts'
import { userFetch } from '../../transport/session/ownSession.ts'
import type { ComposerFile } from '../ComposerFile.ts'

/**
 * Deletes a file from its note and the drafts, and from the service unless another note has it. If the upload failed, there
 * is nothing to delete.
 */
export async function deleteAttachment(
  file: ComposerFile,
  noteId: string,
  onDeleted?: (file: ComposerFile) => void,
) {
  const path = file.uploadPromise.value
  const isKept = path ? await deleteStoredFile(path, noteId) : false
  onDeleted?.(file)
  if (path) removeReferences(path)
  RootStore.Get(ToastPlugin).success(translations.t(isKept ? 'removed-from-note-only' : 'delete-success'))
}

/** Resolves to whether the service keeps the file, since it is shown elsewhere. */
async function deleteStoredFile(path: string, noteId: string): Promise<boolean> {
  const response = await userFetch(apiUrl('/api/file/delete'), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ attachment_path: path, note_id: noteId }),
  })
  if (!response.ok) await readErrorMessage(response, translations.t('operation-failed'))
  // The file is gone by now, whatever the connection does to the rest of the answer.
  const { isKept = false } = await response.json().catch(() => ({}))
  reloadFileLists()
  void invalidateNotes()
  return isKept
}

/** Otherwise the note and its drafts would restore a reference to the deleted file. */
function removeReferences(path: string) {
  const quenzo = RootStore.Get(QuenzoStore)
  const attachments = quenzo.curSelectedNote?.attachments
  const place = attachments?.findIndex((attachment) => attachment.path === path) ?? -1
  if (place !== -1) attachments?.splice(place, 1)
  noteDrafts.createAttachmentsStorage.removeByFind((draft) => draft.path === path)
  noteDrafts.editAttachmentsStorage.removeByFind((draft) => draft.path === path)
}
