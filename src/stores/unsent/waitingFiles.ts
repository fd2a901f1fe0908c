import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { finishBeforeReload } from '../../platform/beforeReload.ts'
import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { sleep } from '../../platform/sleep.ts'
import { ifClosed, isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'

/** In place of a note's id, for speech that the assistant has not heard yet. */
export const forAssistant = 'assistant'

/** In place of a note's id, for pictures of a question that the assistant has not got yet. */
export const forQuestions = 'questions'

/** In place of a note's id, for files of the page "Resources". */
export const forResources = 'resources'

/** The same for files whose folders have yet to be created. */
export const forNewFolders = 'new-folders'

/** A file that is not uploaded yet. */
export interface WaitingFile {
  id: string
  /** Empty for the next new note. */
  noteId: string
  file: File
  /** The folder in "Resources" into which the file goes. */
  folderId?: string | null
  /** The path of that folder, if it has yet to be created. */
  folder?: string
  /** What a recorder has added to its file, since the device stores the content alone. */
  recording?: object
  /** Its place among the files of its note. */
  place?: number
  /** Of a drawing: the path of its earlier version, whose place in the text it takes. */
  replaces?: string
}

interface StoredFile extends WaitingFile {
  userId: string
  window: string
  /** When it was added. Files of an older version lack it. */
  addedAt?: number
}

const request = deviceDatabase('quenzo-waiting-files', 'files')

/** Milliseconds. */
const patience = 2000

/** Files of this page. Their uploads are running, or can be repeated. */
const held = new Set<string>()
/** Files that are nowhere but in this page. */
const unstored = new Set<string>()
/** The ids of earlier copies that a file replaces once it is stored. */
const formerCopies = new Map<string, string>()
const switchQuestion = createUnloadSwitch()
const askBeforeUnload = () => switchQuestion(unstored.size > 0)

async function ownFiles(): Promise<StoredFile[]> {
  const parts: StoredFile[] = await request((store) => store.getAll())
  const files = Map.groupBy(parts, ({ id }) => id)
  return [...files.values()].flatMap(joinParts).filter(({ userId }) => userId === pageUser.get())
}

/** A recording that was cut off is stored in parts. The last one knows its length. */
function joinParts([first, ...more]: StoredFile[]): StoredFile[] {
  const last = more.at(-1)
  if (!first || !last) return first ? [first] : []
  const { name, type } = first.file
  const contents = [first, ...more].map(({ file }) => file)
  return [{ ...first, recording: last.recording, file: new File(contents, name, { type }) }]
}

/** Makes the file of a closed window this one's. Returns false if another composer was faster. */
async function claim({ id, window }: StoredFile): Promise<boolean> {
  const file: StoredFile | undefined = await request((store) => store.get(id))
  if (file?.window !== window || held.has(id)) return false
  held.add(id)
  // A full device refuses the copy. The file is still there, and here.
  if (window !== windowId) {
    await request((store) => store.put({ ...file, window: windowId }, id)).catch((error) =>
      console.warn('The device did not pass on a file:', error),
    )
  }
  return true
}

/** Takes over files from earlier visits and from windows that are closed. */
async function takeFiles(isWanted: (file: StoredFile) => boolean): Promise<WaitingFile[]> {
  const taken: StoredFile[] = []
  const files = (await ownFiles()).filter((file) => isWanted(file) && !held.has(file.id))
  // All at once, as it may take seconds to tell that a window is closed.
  await Promise.all(
    files.map((file) => {
      const takeFile = async () => {
        if (await claim(file)) taken.push(file)
      }
      return file.window === windowId ? takeFile() : ifClosed(file.window, takeFile)
    }),
  )
  return taken.sort((one, other) => (one.addedAt ?? 0) - (other.addedAt ?? 0))
}

let lastAddedAt = 0

async function storeFile(file: WaitingFile, key = file.id) {
  // Several are added in one millisecond, and return in this order.
  lastAddedAt = Math.max(Date.now(), lastAddedAt + 1)
  const stored = {
    ...file,
    userId: pageUser.get(),
    window: windowId,
    addedAt: lastAddedAt,
  } satisfies StoredFile
  await request((store) => store.put(stored, key))
  unstored.delete(file.id)
}

async function removeFormer(id: string) {
  const former = formerCopies.get(id)
  formerCopies.delete(id)
  if (former !== undefined) await waitingFiles.remove(former)
}

/** Keeps files on the device until they are uploaded: a recording exists nowhere else. */
export const waitingFiles = {
  /** Call it when a recording begins. Leaving the page and signing out ask from then on. */
  expect(id: string) {
    unstored.add(id)
    askBeforeUnload()
  },

  /** False once people have signed out, and given up the recording. */
  isExpected: (id: string) => unstored.has(id),

  /** While the device has not stored the file, leaving the page asks. `former` is an earlier copy, which a full device keeps. */
  add(file: WaitingFile, former?: string) {
    if (former !== undefined) formerCopies.set(file.id, former)
    held.add(file.id)
    unstored.add(file.id)
    askBeforeUnload()
    const storing = storeFile(file)
      .then(() => removeFormer(file.id))
      .catch((error) => console.warn('The device did not store a file:', error))
      .finally(askBeforeUnload)
    finishBeforeReload(storing)
  },

  /** Adds the next part of a recording that is still growing. To store all of it each time would be too much for a long one. */
  addPart(part: WaitingFile) {
    const key = held.has(part.id) ? `${part.id} ${Date.now()}` : part.id
    held.add(part.id)
    storeFile(part, key).catch((error) => console.warn('The device did not store a recording:', error))
  },

  /** Call it once the file is uploaded, or not wanted any more. */
  async remove(id: string) {
    unstored.delete(id)
    askBeforeUnload()
    await removeFormer(id)
    try {
      // With all parts of a recording.
      await request((store) => store.delete(IDBKeyRange.bound(id, `${id} ~`)))
      held.delete(id)
    } catch (error) {
      console.warn('The device did not forget a file:', error)
    }
  },

  /** Returns the files that a note still waits for, but for those that others have in `sent`. */
  take: (noteId: string, sent: readonly string[] = []) =>
    takeFiles((file) => file.noteId === noteId && !sent.includes(file.id)),

  /** Returns files of a note that was sent. */
  takeSent: (ids: readonly string[]) => takeFiles(({ id }) => ids.includes(id)),

  /** Returns files that a draft names. The window that has the draft has them, too. */
  async read(ids: readonly string[]): Promise<WaitingFile[]> {
    return ids.length > 0 ? (await ownFiles()).filter(({ id }) => ids.includes(id)) : []
  },

  /** The ids of the notes for which files of closed windows wait. */
  async notes(): Promise<string[]> {
    const files = (await ownFiles()).filter(({ id, window }) => !held.has(id) && !isOpenElsewhere(window))
    const ids = new Set(files.map(({ noteId }) => noteId))
    return [...ids].filter(
      (id) => !['', forAssistant, forQuestions, forResources, forNewFolders].includes(id),
    )
  },

  /** Whether `clear` would delete something. A device that doesn't answer must not keep people from signing out. */
  async isAny(): Promise<boolean> {
    const files = await Promise.race([ownFiles().catch(() => []), sleep(patience)])
    return unstored.size > 0 || Boolean(files?.length)
  },

  async clear() {
    unstored.clear()
    askBeforeUnload()
    for (const { id } of await ownFiles().catch(() => [])) await this.remove(id)
  },
}
