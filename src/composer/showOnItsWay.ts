import type { ComposerFile } from '../attachments/ComposerFile.ts'
import { toNoteAttachment } from '../attachments/uploads/uploadedFile.ts'
import { type NoteType, noteKindOf } from '../contracts/notes/legacyNote.ts'
import { tagPathsOf } from '../contracts/tags/hashtags/noteHashtags.ts'
import { notesOnTheirWay } from '../stores/unsent/notesOnTheirWay.ts'
import { buildOptimisticNote } from '../transport/notes/optimisticNote.ts'

interface LeavingNote {
  id: string
  content: string
  files: readonly ComposerFile[]
  noteType?: NoteType
}

/** Shows a new note in the lists while its files are still being uploaded. Returns a cleanup function. */
export function showOnItsWay({ id, content, files, noteType = 0 }: LeavingNote): () => void {
  const note = buildOptimisticNote({
    id,
    content,
    type: noteKindOf(noteType),
    tagPaths: tagPathsOf(content),
    optimisticFiles: files.map((file) => toNoteAttachment(file, file.preview)),
  })
  notesOnTheirWay.set([note, ...notesOnTheirWay.get()])
  return () => notesOnTheirWay.set(notesOnTheirWay.get().filter((other) => other.id !== id))
}
