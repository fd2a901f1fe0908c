/** Opens a link of a view. The view asks only after a press, but its own check is in its hands. */
export function openExternal(url: string) {
  if (navigator.userActivation.isActive) window.open(url, '_blank', 'noopener,noreferrer')
}
