import { createContext } from 'react'

/** The title that the sheet of phones already shows, so that a card need not repeat it. */
export const SettingsSheetTitle = createContext<string | null>(null)
