/** Safari and Apple's input methods place the caret differently around inline elements. */
export const isAppleSystem = typeof navigator !== 'undefined' && navigator.userAgent.includes('Mac OS X')

/** iPads send a desktop user agent; only their touch screen tells them apart. */
export function isIOS(): boolean {
  if (typeof navigator === 'undefined') return false
  const { userAgent, maxTouchPoints } = navigator
  return /ipad|iphone|ipod/i.test(userAgent) || (/macintosh/i.test(userAgent) && maxTouchPoints > 0)
}
