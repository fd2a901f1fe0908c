import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { deviceStorage, watchDevice } from '../../platform/deviceStorage.ts'
import { sleep } from '../../platform/sleep.ts'
import { withLock } from '../../platform/withLock.ts'
import { isOwnedKey, pageUser } from './deviceOwner.ts'

/*
 * Chromium writes `localStorage` to the disk up to a minute late, and a crash takes what people wrote last. So a database has
 * a copy, with its time as a number that only grows. `localStorage` has that of the last copy, too: a smaller one shows that it
 * is older.
 */

interface Copy {
  number: number
  values: [key: string, text: string][]
}

/** Milliseconds from a change to its copy, which takes along what comes meanwhile. */
const delay = 1000

/** Milliseconds. */
const patience = 2000

const numberKey = 'quenzoUnsentCopy'
const request = deviceDatabase('quenzo-unsent', 'copies')
const storedNumber = () => Number(deviceStorage.get(numberKey))

let timer: ReturnType<typeof setTimeout> | undefined

/** Copies the latest changes at once. Resolves when they are on the disk, or if the device doesn't answer. */
export async function copyUnsent() {
  if (timer === undefined) return
  clearTimeout(timer)
  timer = undefined
  const number = Math.max(Date.now(), storedNumber() + 1)
  if (!deviceStorage.set(numberKey, String(number))) return
  const keys = deviceStorage.keys().filter(isOwnedKey)
  const values = keys.map((key) => [key, deviceStorage.get(key) ?? ''] as const)
  const copying = request((store) => store.put({ number, values }, 'last'))
  await Promise.race([copying, sleep(patience)]).catch((error) =>
    console.warn('Unsent words were not copied:', error),
  )
}

/** Puts back what a crash has taken, and copies all changes from then on. Call it before anything reads unsent words. */
export async function restoreUnsent(late: Promise<undefined> = sleep(patience)) {
  // This page has read them.
  if (pageUser.get()) return
  let isLate = false
  // After a crash, browsers open all windows at once.
  const restoring = withLock('quenzo-unsent-copy', async () => {
    const copy: Copy | undefined = await request((store) => store.get('last'))
    const isLost = () => copy !== undefined && copy.number > storedNumber()
    // Windows learn with a delay that another one has just put it back.
    if (isLost()) await sleep(100)
    if (copy && isLost() && !isLate) putBack(copy)
  })
  await Promise.race([restoring, late]).catch((error) =>
    console.warn('Unsent words were not restored:', error),
  )
  isLate = true
  watchDevice((key) => {
    // Phones end hidden pages at any time.
    if (isOwnedKey(key)) timer ??= setTimeout(copyUnsent, document.hidden ? 0 : delay)
  })
  document.addEventListener('visibilitychange', copyUnsent)
}

function putBack({ number, values }: Copy) {
  for (const key of deviceStorage.keys().filter(isOwnedKey)) deviceStorage.remove(key)
  for (const [key, text] of values) deviceStorage.set(key, text)
  deviceStorage.set(numberKey, String(number))
}
