import { createContext } from 'react'

/** Whether the title of the tab stands above its card, as in the sheet of phones. */
export const TabTitleShown = createContext(false)
