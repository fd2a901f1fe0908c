import { createContext } from 'react'

/**
 * True for a note that becomes a picture. All of its blocks are there at once, also those that nobody has scrolled to,
 * and none of them moves.
 */
export const Printed = createContext(false)
