import { createContext } from 'react'

/** The title of the tab that the sheet of phones shows above its card. Null where no title stands there. */
export const SettingsSheetTitle = createContext<string | null>(null)
