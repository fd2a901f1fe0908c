import type { SyntheticEvent } from 'react'

/** For controls inside a card: clicks on them must not open the card. */
export const stopPropagation = (event: SyntheticEvent) => event.stopPropagation()
