/** Safari and the input methods of these systems place the caret differently around elements in text. */
export const isAppleSystem = typeof navigator !== 'undefined' && navigator.userAgent.includes('Mac OS X')
