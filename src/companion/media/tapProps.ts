import type { KeyboardEvent } from 'react'

/** Makes an element a button. */
export const tapProps = (onTap: () => void) => ({
  role: 'button',
  tabIndex: 0,
  onClick: onTap,
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    onTap()
  },
})
