import { createContext, useContext } from 'react'

/** Provided by the dialog around its content. */
export const CloseDialogContext = createContext(() => {})

/** Returns a function that closes the dialog around this component, and none that has taken its place since. */
export const useCloseDialog = () => useContext(CloseDialogContext)
