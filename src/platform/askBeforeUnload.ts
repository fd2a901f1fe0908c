/** Returns a switch. While any is on, the browser asks before the page is closed. */
export function createUnloadSwitch() {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault()
  return (isNeeded: boolean) => {
    if (isNeeded) window.addEventListener('beforeunload', ask)
    else window.removeEventListener('beforeunload', ask)
  }
}

/** For text that is not stored. Only while it must: no page that asks is cached for Back. */
export const askBeforeUnload = createUnloadSwitch()

/** Whether the browser would ask now. */
export const wouldAskBeforeUnload = () =>
  !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
