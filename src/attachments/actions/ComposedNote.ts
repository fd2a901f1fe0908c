import { createContext } from 'react'

/** The id of the note whose composer shows the files. Empty for a new note. */
export const ComposedNote = createContext('')
