import { createContext } from 'react'

/** A context, because `renderNote` caches the elements regardless of who displays them. */
interface NoteActions {
  /** Checks or unchecks the tasks on these lines. Undefined if the note is read-only. */
  setTasks?: (lines: number[], isChecked: boolean, wasPartlyDone: boolean) => void
  /** On public pages, hashtags are not links. */
  areTagsInert: boolean
}

export const NoteActions = createContext<NoteActions>({ areTagsInert: true })
