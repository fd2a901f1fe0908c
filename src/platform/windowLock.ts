import { tabStorage } from './deviceStorage.ts'
import { randomUuid } from './randomUuid.ts'
import { sleep } from './sleep.ts'

const key = 'quenzoWindow'
const formerId = tabStorage.get(key)

/** Names this window in what it stores on the device. It keeps the id when it is reloaded. */
export const windowId = formerId ?? randomUuid()

/** Whether this window was reloaded, or restored by the browser. */
export const isReopened = formerId !== null

// Only stored between two pages: a duplicated tab copies the storage, and must not write to the drafts of the first.
tabStorage.remove(key)
window.addEventListener('pagehide', () => tabStorage.set(key, windowId))

const lockName = (id: string) => `quenzo-window-${id}`

/** Whether it can be told which windows are open. Web Locks need a secure context. */
export const hasWindowLocks = Boolean(navigator.locks)

let heldLocks: (string | undefined)[] = []

async function findOpenWindows() {
  const { held = [] } = await navigator.locks.query()
  heldLocks = held.map(({ name }) => name)
}

const holdLock = () =>
  hasWindowLocks && navigator.locks.request(lockName(windowId), () => new Promise(() => {}))

void holdLock()
window.addEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  tabStorage.remove(key)
  // A page that waits to be shown again by Back has lost it.
  void holdLock()
})

if (hasWindowLocks) {
  void findOpenWindows()
  // Another window has stored something, or people come from there.
  for (const type of ['storage', 'focus']) window.addEventListener(type, () => void findOpenWindows())
}

/** Whether this is the id of another window that was open a moment ago. */
export const isOpenElsewhere = (id = '') => id !== windowId && heldLocks.includes(lockName(id))

/**
 * Whether this window may read and change what is stored under the id of a window. Without locks, all others count as closed.
 */
export const isOwnWindow = (id = '') => !hasWindowLocks || id === '' || id === windowId

/** Calls `task` if the window with this id is closed. No other window does the same meanwhile. */
export async function ifClosed(id: string, task: () => unknown): Promise<void> {
  await navigator.locks.request(
    lockName(id),
    { ifAvailable: true },
    // Browsers reload or restore several windows at once. This one may be the first that has loaded.
    async (lock) => lock && !(isReopened && (await isLoading(id))) && task(),
  )
}

/** Whether a window asks for its lock within some seconds, while this one holds it. */
async function isLoading(id: string): Promise<boolean> {
  await sleep(4000)
  const { pending = [] } = await navigator.locks.query()
  return pending.some(({ name }) => name === lockName(id))
}
