/** A text that a view may have left out. */
export const textOrEmpty = (value: unknown) => (typeof value === 'string' ? value : '')
