/** iPads present themselves as desktop computers; only their touch screen gives them away. */
export function isIOS(): boolean {
  if (typeof navigator === 'undefined') return false
  const { userAgent, maxTouchPoints } = navigator
  return /ipad|iphone|ipod/i.test(userAgent) || (/macintosh/i.test(userAgent) && maxTouchPoints > 0)
}
