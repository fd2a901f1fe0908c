import { askOpenWindows } from './askOpenWindows.ts'
import { tabStorage } from './deviceStorage.ts'
import { holdWindowLock, windowIdKey, windowLockName } from './holdWindowLock.ts'
import { randomUuid } from './randomUuid.ts'
import { sleep } from './sleep.ts'
import { inQueue } from './withLock.ts'

const formerId = tabStorage.get(windowIdKey)

/** Names this window in what it stores on the device. It keeps the id when it is reloaded. */
export const windowId = formerId ?? randomUuid()

// Only stored between two pages: a duplicated tab copies the storage, and must not write to the drafts of the first.
tabStorage.remove(windowIdKey)
window.addEventListener('pagehide', () => tabStorage.set(windowIdKey, windowId))

let heldLocks = new Set<string | undefined>()

async function findOpenWindows() {
  if (navigator.locks) {
    const { held = [] } = await navigator.locks.query()
    heldLocks = new Set(held.map(({ name }) => name))
  } else heldLocks = await askOpenWindows((name) => heldLocks.add(name))
}

holdWindowLock(windowId)
window.addEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  tabStorage.remove(windowIdKey)
  // A page that waits to be shown again by Back has lost it.
  holdWindowLock(windowId)
})

void findOpenWindows()
// Another window has stored something, or people come from there.
for (const type of ['storage', 'focus']) window.addEventListener(type, () => void findOpenWindows())

/** Whether this is the id of another window that was open a moment ago. */
export const isOpenElsewhere = (id = '') => id !== windowId && heldLocks.has(windowLockName(id))

const [navigation] = performance.getEntriesByType('navigation')

/** Whether this window was reloaded, or restored by the browser. A sign-in or a link only opens its next page. */
const isReopened =
  formerId !== null && !(navigation && 'type' in navigation && navigation.type === 'navigate')

/** Whether it takes seconds to tell which windows are closed. */
export const tellsClosedLate = isReopened || !navigator.locks

/** Browsers reload or restore several windows at once, and those that are loading have no lock yet. */
const othersLoaded = isReopened && sleep(4000)

/** Calls `task` if the window with this id is closed. With locks, no other window does the same meanwhile. */
export async function ifClosed(id: string, task: () => unknown): Promise<void> {
  if (!navigator.locks) {
    await findOpenWindows()
    if (!isOpenElsewhere(id)) await task()
    return
  }
  await othersLoaded
  // Two calls at a time would take each other for the open window.
  await inQueue(windowLockName(id), () =>
    navigator.locks.request(windowLockName(id), { ifAvailable: true }, (lock) => lock && task()),
  )
}
