const ask = (event: BeforeUnloadEvent) => event.preventDefault()

/** Sets whether the browser asks before the page is closed. Only while it must: no page that asks is cached for Back. */
export function askBeforeUnload(isNeeded: boolean) {
  if (isNeeded) window.addEventListener('beforeunload', ask)
  else window.removeEventListener('beforeunload', ask)
}
