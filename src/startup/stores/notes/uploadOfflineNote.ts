import { noteKindOf } from '../../contracts/legacyNote.ts'
import { serviceApi } from '../serviceApi.ts'
import type { OfflineNote } from './offlineNote.ts'

/**
 * Gives the service all of a note. It takes two calls: `created` hears of the first, so that a note whose second one
 * failed is not created again.
 */
export async function uploadOfflineNote(note: OfflineNote, created: (serviceId: string) => void) {
  let { serviceId } = note
  if (!serviceId) {
    const { id } = await serviceApi.note.create.mutate({
      content: note.content,
      type: noteKindOf(note.type),
      references: note.references.map(({ toNoteId }) => toNoteId),
      attachmentIds: note.attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
    })
    serviceId = id
    created(id)
  }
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
