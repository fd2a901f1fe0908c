import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { deviceStorage, parseList, watchDevice } from '../../platform/deviceStorage.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { sleep } from '../../platform/sleep.ts'
import { withLock } from '../../platform/withLock.ts'
import { isOwnedKey, ownerKey, pageUser } from './deviceOwner.ts'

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
/** Until then, the database may have the only copy of the words that a crash took. */
let restoring: Promise<unknown> = Promise.resolve()

/** Copies the latest changes at once. Resolves when they are on the disk, or if the device doesn't answer. */
export async function copyUnsent() {
  await Promise.race([restoring.then(copyNow), sleep(patience)]).catch((error) =>
    console.warn('Unsent words were not copied:', error),
  )
}

async function copyNow() {
  if (timer === undefined) return
  clearTimeout(timer)
  timer = undefined
  const number = Math.max(Date.now(), storedNumber() + 1)
  if (!deviceStorage.set(numberKey, String(number))) return
  const values = storedValues()
  await request((store) => store.put({ number, values }, 'last'))
}

const storedValues = (): Copy['values'] =>
  deviceStorage
    .keys()
    .filter(isOwnedKey)
    .map((key) => [key, deviceStorage.get(key) ?? ''])

/** Puts back what a crash has taken, and copies all changes from then on. Call it before anything reads unsent words. */
export async function restoreUnsent(late: Promise<undefined> = sleep(patience)) {
  // This page has read them.
  if (pageUser.get()) return
  let isLate = false
  const atStart = new Map(storedValues())
  // After a crash, browsers open all windows at once.
  restoring = withLock('quenzo-unsent-copy', async () => {
    const copy: Copy | undefined = await request((store) => store.get('last'))
    const isLost = () => copy !== undefined && copy.number > storedNumber()
    // Windows learn with a delay that another one has just put it back.
    if (isLost()) await sleep(100)
    if (!copy || !isLost()) return
    if (isLate) putBackMissing(copy, atStart)
    else putBack(copy)
  }).catch((error) => console.warn('Unsent words were not restored:', error))
  await Promise.race([restoring, late])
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

/** The page has begun without them, so what it has taken over or written since must stay as it is. */
function putBackMissing({ number, values }: Copy, atStart: ReadonlyMap<string, string>) {
  // Somebody else may have signed in since the crash.
  if (new Map(values).get(ownerKey) !== deviceStorage.get(ownerKey)) return
  for (const [key, text] of values) {
    const present = deviceStorage.get(key)
    const before = atStart.get(key) ?? null
    const lost = parseList<object>(text)
    if (present === null && before !== text) deviceStorage.set(key, text)
    // The notes of all windows are in one list, which the crash may have left without the last ones.
    else if (present !== null && lost.length > 0) {
      deviceStorage.set(key, JSON.stringify(mergeList(parseList(before), parseList(present), lost)))
    }
  }
  deviceStorage.set(numberKey, String(number))
}
