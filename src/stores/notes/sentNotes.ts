import { runInTurn } from '../../platform/runInTurn.ts'
import { owned } from '../../transport/deviceOwner.ts'
import { StorageListState } from '../StorageListState.ts'
import { arrivedNote } from './arrivedNote.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** A note that left its composer, and which the service has not confirmed yet. */
export interface SentNote {
  id: string
  /** Milliseconds since 1970. */
  sentAt: number
  content: string
  attachments: DraftAttachment[]
  references: string[]
  /** Ids of notes with the same words that were there before. */
  earlier?: string[]
}

/**
 * The notes on their way. A page that is closed before the answer would take their words along, so the device has them
 * until then. `takeBack` gets those that did not arrive.
 */
export function sentNotes(takeBack: (note: SentNote) => void) {
  const storage = new StorageListState<SentNote>(owned('sentNotes'))
  const remove = (id: string) => storage.removeByFind((note) => note.id === id)
  const inTurn = <Answer>({ id }: SentNote, work: () => Promise<Answer>) =>
    runInTurn(`quenzo-sent-${id}`, work)

  async function settle(note: SentNote) {
    // The page that sent it may have had its answer.
    storage.load()
    if (!storage.list.some(({ id }) => id === note.id)) return
    const arrived = await arrivedNote(note).catch(() => undefined)
    if (!arrived) takeBack(note)
    remove(note.id)
  }

  return {
    /** Answers false when the device has no room for it. */
    keepSent(note: SentNote): boolean {
      storage.push(note)
      if (!storage.dirty) return true
      remove(note.id)
      return false
    },
    changeSent: (note: SentNote) =>
      storage.save(storage.list.map((other) => (other.id === note.id ? note : other))),
    removeSent: remove,
    /** Other pages leave the note alone until the work has ended, or this page. */
    whileSending: inTurn,
    /** For a page that starts. */
    settleSent() {
      for (const note of storage.load()) {
        inTurn(note, () => settle(note)).catch((error) =>
          console.error('A sent note was not looked after:', error),
        )
      }
    },
  }
}
