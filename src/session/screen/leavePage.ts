import { readyToReload } from '../../platform/beforeReload.ts'
import { tabStorage } from '../../platform/deviceStorage.ts'

const storageKey = 'quenzoSigningIn'

/** Never resolves: an action that awaits it stays busy, and cannot be repeated until the new page has loaded. */
export function leavePage(leave: () => void): Promise<never> {
  tabStorage.set(storageKey, 'true')
  void readyToReload().then(leave)
  return new Promise(() => {})
}

/** Whether the page has loaded because somebody signed in. Only true once. */
export function takeArrival(): boolean {
  const hasArrived = tabStorage.get(storageKey) !== null
  tabStorage.remove(storageKey)
  return hasArrived
}
