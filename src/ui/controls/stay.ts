import type { SyntheticEvent } from 'react'

/** Keeps an event from what lies around: a press on a control of a card must not open the card. */
export const stay = (event: SyntheticEvent) => event.stopPropagation()
