import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/Toast.ts'
import { translations } from '../texts/translations.ts'
import { readErrorMessage } from '../transport/ai/readErrorMessage.ts'
import { apiUrl } from '../transport/apiOrigin.ts'
import { userFetch } from '../transport/ownSession.ts'
import type { ComposerFile } from './ComposerFile.ts'

async function deleteStoredFile(path: string) {
  const response = await userFetch(apiUrl('/api/file/delete'), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ attachment_path: path }),
  })
  if (!response.ok) await readErrorMessage(response, translations.t('operation-failed'))
}

/** The note and its drafts would bring back a file that the service no longer has. */
function forgetFile(path: string) {
  const quenzo = RootStore.Get(QuenzoStore)
  const attachments = quenzo.curSelectedNote?.attachments
  const place = attachments?.findIndex((attachment) => attachment.path === path) ?? -1
  if (place !== -1) attachments?.splice(place, 1)
  quenzo.createAttachmentsStorage.removeByFind((draft) => draft.path === path)
  quenzo.editAttachmentsStorage.removeByFind((draft) => draft.path === path)
}

/** Removes a file from the service, its note and the drafts. One whose upload failed is nowhere yet. */
export async function deleteAttachment(file: ComposerFile, onDeleted?: (file: ComposerFile) => void) {
  const path = file.uploadPromise.value
  if (path) await deleteStoredFile(path)
  onDeleted?.(file)
  if (path) forgetFile(path)
  RootStore.Get(ToastPlugin).success(translations.t('delete-success'))
}
