import { withLock } from '../../platform/withLock.ts'
import { translations } from '../../texts/translations.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { RootStore } from '../RootStore.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { type DraftAttachment, mergeAttachments, noteDrafts } from './noteDrafts.ts'
import { type Attempt, hasArrived, returnedNotes } from './returnedNotes.ts'

/** A note that could not be sent, and goes back to a composer. */
interface UnsentNote {
  content: string
  attachments: DraftAttachment[]
  references: string[]
}

/** A new note that the service has not confirmed yet. */
export interface SentNote extends UnsentNote {
  /** The service stores it under the same id. */
  id: string
  /** Milliseconds since 1970. */
  sentAt: number
  /** Those that got no answer. Changed since, the note has another id. */
  attempts?: Attempt[]
}

type RestoreNote = (note: UnsentNote) => void

function createSentNotes() {
  const storage = new StorageListState<SentNote>({
    ...owned('sentNotes'),
    example: { id: '', content: '', attachments: [], references: [] },
  })
  const composers: RestoreNote[] = []
  const removeSentNote = (id: string) => storage.removeByFind((note) => note.id === id)

  /** Keeps other tabs from recovering the note while `work` runs and this page is open. */
  const lockSentNote = <Result>({ id }: SentNote, work: () => Promise<Result>) =>
    withLock(`quenzo-sent-${id}`, work)

  /** Puts a note back into the open composer, or else into the draft of the next one. */
  function returnToComposer(note: UnsentNote) {
    const composer = composers.at(-1)
    if (composer) composer(note)
    else {
      const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
      text.save({ content: prependText(note.content, text.value.content) })
      files.save(mergeAttachments(note.attachments, files.list))
    }
    noteDrafts.flushContentDrafts()
  }

  async function recover(note: SentNote) {
    // The tab that sent the note may have received the response by now.
    storage.load()
    if (!storage.list.some(({ id }) => id === note.id)) return
    const { attempts = [] } = note
    if (!(await hasArrived(note).catch(() => false))) {
      returnToComposer(note)
      // On phones, the composer is closed.
      RootStore.Get(ToastPlugin).error(translations.t('note-not-sent'))
      for (const attempt of [note, ...attempts]) returnedNotes.add(attempt)
    }
    removeSentNote(note.id)
  }

  return {
    returnToComposer,

    /** Registers a composer for notes that could not be sent. Returns a cleanup function. */
    registerComposer(restore: RestoreNote) {
      composers.push(restore)
      return () => void composers.splice(composers.indexOf(restore), 1)
    },

    /** Returns false if the device storage is full. */
    saveSentNote(note: SentNote): boolean {
      storage.push(note)
      if (!storage.dirty) return true
      removeSentNote(note.id)
      return false
    },
    updateSentNote: (note: SentNote) =>
      storage.save(storage.list.map((other) => (other.id === note.id ? note : other))),
    removeSentNote,
    lockSentNote,

    /** Whether notes are still on their way, those of other tabs included. */
    isSending(): boolean {
      storage.refresh()
      return storage.list.length > 0
    },

    /** Called at start, for the notes of pages that were closed too early. */
    recoverSentNotes() {
      for (const note of storage.load()) {
        lockSentNote(note, () => recover(note)).catch((error) =>
          console.error('Recovering an unsent note failed:', error),
        )
      }
    },
  }
}

const prependText = (returned: string, newer: string) =>
  [returned, newer].filter((text) => text.trim()).join('\n\n')

/**
 * Keeps new notes on the device until the service has confirmed them, or closing the page would lose them. Those that
 * fail go back to the composer.
 */
export const sentNotes = createSentNotes()
