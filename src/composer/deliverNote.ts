import { TRPCClientError } from '@trpc/client'
import { toDraftAttachment, toNoteAttachment } from '../attachments/uploads/uploadedFile.ts'
import { noteKindOf } from '../contracts/notes/legacyNote.ts'
import { tagPathsOf } from '../contracts/tags/hashtags/noteHashtags.ts'
import { randomUuid } from '../platform/randomUuid.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { arrivesSoon, joinArrived, type Sent } from '../stores/unsent/returnedNotes.ts'
import { changeNote, updateNote } from '../transport/notes/noteChanges.ts'
import { createNote } from '../transport/notes/noteMutations.ts'
import type { ComposerSendRequest } from './sendNote.ts'

/**
 * Brings a new note to the service: "answered", or "arrived" if only the answer was lost. Without a connection it is "kept" on
 * the device. Rejects if the note has to go back to its writer.
 */
export async function deliverNote(request: ComposerSendRequest): Promise<'answered' | 'arrived' | 'kept'> {
  const { id = randomUuid(), content, attempts, noteType, references, files, writtenAt } = request
  const attachments = files.map(toDraftAttachment)
  const sent = { id, content, attachments, attempts }
  // Only the offline notes get the time at which they were written.
  const wasSent = online.value && !writtenAt
  try {
    const note = wasSent && (await send(sent, request))
    if (note) {
      // An earlier attempt had arrived, and that note was deleted before the words were sent again.
      const isInTrash = note.trashed && attempts?.length
      return isInTrash ? deliverNote({ ...request, id: randomUuid(), attempts: [] }) : 'answered'
    }
  } catch (error) {
    if (isRejection(error)) throw error
    if (online.value) {
      if (await arrivesSoon(sent)) return 'arrived'
      throw error
    }
  }
  const notes = RootStore.Get(QuenzoStore)
  const note = { content, type: noteType, references, attachments, createdAt: writtenAt }
  notes.queueOfflineNote(note, { serviceId: id, attempts, wasSent, tagPaths: tagPathsOf(content) })
  void notes.syncOfflineNotes()
  return 'kept'
}

function send(sent: Sent, { noteType = 0, references, files }: ComposerSendRequest) {
  const { id, content } = sent
  const attachmentIds = files.flatMap(({ attachmentId }) => attachmentId ?? [])
  const note = {
    id,
    content,
    type: noteKindOf(noteType),
    references: references.length > 0 ? references : undefined,
    attachmentIds: attachmentIds.length > 0 ? attachmentIds : undefined,
    optimisticFiles: files.map((file) => toNoteAttachment(file)),
  }
  return joinArrived({ ...sent, kind: note.type }, (arrived) => {
    if (!arrived) return changeNote(createNote, note, { quiet: true })
    const written = { content, references, attachmentIds }
    const change = { id: arrived.id, baseVersion: arrived.version, onlyIfCurrent: true, ...written }
    return changeNote(updateNote, change, { quiet: true })
  })
}

/** Whether the service rejected the note. After any other error, it may have created the note all the same. */
function isRejection(error: unknown): boolean {
  const status: unknown = error instanceof TRPCClientError ? error.data?.httpStatus : undefined
  return typeof status === 'number' && status >= 400 && status < 500
}
