/** The modifier key of shortcuts as it is written on the keyboard. */
export const modKeyLabel = /Mac|iPhone|iPad/i.test(navigator.platform || navigator.userAgent) ? '⌘' : 'Ctrl+'
