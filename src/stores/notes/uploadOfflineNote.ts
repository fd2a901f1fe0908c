import { noteKindOf } from '../../contracts/legacyNote.ts'
import { serviceApi } from '../serviceApi.ts'
import { arrivedNote } from './arrivedNote.ts'
import type { OfflineNote, UploadProgress } from './offlineNote.ts'

async function created(note: OfflineNote, keep: (progress: UploadProgress) => void): Promise<string> {
  const { content, type, references, attachments, firstTriedAt } = note
  const arrived =
    firstTriedAt === undefined ? undefined : await arrivedNote({ ...note, sentAt: firstTriedAt })
  if (arrived) return arrived.id
  keep({ firstTriedAt: firstTriedAt ?? Date.now() })
  const { id } = await serviceApi.note.create.mutate({
    content,
    type: noteKindOf(type),
    references: references.map(({ toNoteId }) => toNoteId),
    attachmentIds: attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
  })
  return id
}

/**
 * Gives the service all of a note. It takes two calls, and the page may go before either is answered: \`keep\` hears how
 * far it has come, so that the next try does not create the note again.
 */
export async function uploadOfflineNote(note: OfflineNote, keep: (progress: UploadProgress) => void) {
  const serviceId = note.serviceId ?? (await created(note, keep))
  keep({ serviceId })
  await serviceApi.note.update.mutate({
    id: serviceId,
    baseVersion: 0,
    createdAt: new Date(note.createdAt),
    updatedAt: new Date(note.updatedAt),
    isTop: note.isTop,
    archived: note.isArchived,
    trashed: note.isRecycle,
    metadata: note.metadata,
  })
}
