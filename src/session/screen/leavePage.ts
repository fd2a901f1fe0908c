/** Loads another page. Never settles: whoever awaits it stays busy, so nothing can be pressed twice meanwhile. */
export function leavePage(leave: () => void): Promise<never> {
  leave()
  return new Promise(() => {})
}
