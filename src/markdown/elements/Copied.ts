import { createContext } from 'react'

/** True for a note that goes to other programs. They get diagrams and code as their source. */
export const Copied = createContext(false)
