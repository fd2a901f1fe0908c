import { createContext } from 'react'

/** The id of the note whose composer shows the files. Empty for a new note, and undefined outside a composer. */
export const ComposedNote = createContext<string | undefined>(undefined)
