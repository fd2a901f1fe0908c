/** Returns an empty string unless the value is a string. */
export const textOrEmpty = (value: unknown) => (typeof value === 'string' ? value : '')
