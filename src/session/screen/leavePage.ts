/** Never resolves: an action that awaits it stays busy, and cannot be repeated until the new page has loaded. */
export function leavePage(leave: () => void): Promise<never> {
  leave()
  return new Promise(() => {})
}
