import { createContext } from 'react'

/** Whether the user wants no notices above the page. They only go into the history then. */
export const NoticesHidden = createContext(false)
