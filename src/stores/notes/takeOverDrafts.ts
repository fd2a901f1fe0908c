import { ifClosed } from '../../platform/windowLock.ts'
import { noteDrafts } from './noteDrafts.ts'
import { returnedNotes } from './returnedNotes.ts'
import { sentNotes } from './sentNotes.ts'

/** Puts what was written in windows that are closed now into the composer of this one. */
export function takeOverDrafts() {
  const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
  for (const id of new Set([...text.otherWindows(), ...files.otherWindows()])) {
    void ifClosed(id, () => {
      const draft = { content: text.takeFrom(id), attachments: files.filesOf(id), references: [] }
      if (draft.content || draft.attachments.length > 0) sentNotes.returnToComposer(draft)
      returnedNotes.takeFrom(id)
    })
  }
}
