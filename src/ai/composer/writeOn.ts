import { mediaQuery, touchScreen } from '../../platform/useMediaQuery.ts'

const isTouch = mediaQuery(touchScreen)

/** The field for the question. Null on touch screens, where the keyboard would cover the conversation. */
export const questionField = () =>
  isTouch.matches() ? null : document.querySelector<HTMLElement>('.ai-composer-text > textarea')

/** Leads from a pressed button back to the question. */
export const writeOn = () => questionField()?.focus()
