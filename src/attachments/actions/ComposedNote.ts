import { createContext } from 'react'
import type { ComposerFile } from '../ComposerFile.ts'

interface Composed {
  /** Empty for a new note. */
  noteId: string
  /** Only hides the tile of a file that the text shows. Returns false if the text doesn't show it. */
  leaveToText: (file: ComposerFile) => boolean
}

/** The note whose composer shows the files. Undefined outside a composer. */
export const ComposedNote = createContext<Composed | undefined>(undefined)
