import { mediaQuery, touchScreen } from '../../platform/useMediaQuery.ts'

const isTouch = mediaQuery(touchScreen)

/** Leads from a pressed button back to the question. On touch screens, the keyboard would cover the conversation. */
export function writeOn() {
  if (!isTouch.matches()) document.querySelector<HTMLElement>('.ai-composer-text > textarea')?.focus()
}
