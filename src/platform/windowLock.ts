import { tabStorage } from './deviceStorage.ts'
import { holdWindowLock, windowIdKey, windowLockName } from './holdWindowLock.ts'
import { randomUuid } from './randomUuid.ts'
import { sleep } from './sleep.ts'
import { inQueue } from './withLock.ts'

const formerId = tabStorage.get(windowIdKey)

/** Names this window in what it stores on the device. It keeps the id when it is reloaded. */
export const windowId = formerId ?? randomUuid()

/** Whether this window was reloaded, or restored by the browser. */
export const isReopened = formerId !== null

// Only stored between two pages: a duplicated tab copies the storage, and must not write to the drafts of the first.
tabStorage.remove(windowIdKey)
window.addEventListener('pagehide', () => tabStorage.set(windowIdKey, windowId))

/** Whether it can be told which windows are open. */
const hasWindowLocks = Boolean(navigator.locks)

let heldLocks: (string | undefined)[] = []

async function findOpenWindows() {
  const { held = [] } = await navigator.locks.query()
  heldLocks = held.map(({ name }) => name)
}

void holdWindowLock(windowId)
window.addEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  tabStorage.remove(windowIdKey)
  // A page that waits to be shown again by Back has lost it.
  void holdWindowLock(windowId)
})

if (hasWindowLocks) {
  void findOpenWindows()
  // Another window has stored something, or people come from there.
  for (const type of ['storage', 'focus']) window.addEventListener(type, () => void findOpenWindows())
}

/** Whether this is the id of another window that was open a moment ago. */
export const isOpenElsewhere = (id = '') => id !== windowId && heldLocks.includes(windowLockName(id))

/** Browsers reload or restore several windows at once, and those that are loading have no lock yet. */
const othersLoaded = isReopened && sleep(4000)

/**
 * Calls `task` if the window with this id is closed. No other window does the same meanwhile. Without locks, a new window takes
 * all others for closed, and one that was reloaded none: it has its own words.
 */
export async function ifClosed(id: string, task: () => unknown): Promise<void> {
  if (!hasWindowLocks) {
    if (!isReopened) await task()
    return
  }
  await othersLoaded
  // Two calls at a time would take each other for the open window.
  await inQueue(windowLockName(id), () =>
    navigator.locks.request(windowLockName(id), { ifAvailable: true }, (lock) => lock && task()),
  )
}
