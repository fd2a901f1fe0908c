import { mergeFiles } from './mergeFiles.ts'
import type { DraftAttachment, noteDrafts } from './noteDrafts.ts'

/** What comes back of a note that the service does not have. */
export interface ReturnedNote {
  content: string
  attachments: DraftAttachment[]
  references: string[]
}

type Composer = (note: ReturnedNote) => void

/** Words that came back, before those that were written meanwhile. */
export const beforeNewer = (returned: string, newer: string) =>
  [returned, newer].filter((text) => text.trim()).join('\n\n')

/** Brings notes that could not be sent back to their writer: into the open composer, else into the next one's draft. */
export function returnedNotes(drafts: ReturnType<typeof noteDrafts>) {
  const composers: Composer[] = []
  return {
    /** For a composer of new notes, while it is open. Answers the function that ends this. */
    takeReturned(composer: Composer) {
      composers.push(composer)
      return () => void composers.splice(composers.indexOf(composer), 1)
    },

    giveBack(note: ReturnedNote) {
      const composer = composers.at(-1)
      if (composer) composer(note)
      else {
        const { createContentStorage: text, createAttachmentsStorage: files } = drafts
        text.save({ content: beforeNewer(note.content, text.value.content) })
        files.save(mergeFiles(note.attachments, files.list))
      }
      drafts.flushContentDrafts()
    },
  }
}
