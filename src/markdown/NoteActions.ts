import { createContext } from 'react'

/**
 * What people can do with the note on screen. It reaches the elements around what `noteView` remembers, which is the
 * same for all who see the text.
 */
interface NoteActions {
  /** Ticks or clears the tasks on these lines. */
  setTasks?: (lines: number[], isChecked: boolean) => void
  /** On other people's pages a tag leads nowhere. */
  areTagsInert: boolean
}

export const NoteActions = createContext<NoteActions>({ areTagsInert: true })
