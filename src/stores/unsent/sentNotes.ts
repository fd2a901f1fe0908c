import { observable } from 'mobx'
import { whenComposed } from '../../platform/whenComposed.ts'
import { translations } from '../../texts/translations.ts'
import { ownedByWindow, windowsWith } from '../../transport/session/deviceOwner.ts'
import { RootStore } from '../RootStore.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { type DraftAttachment, mergeAttachments, type NewDraft, noteDrafts } from './noteDrafts.ts'
import { type Attempt, arrivesSoon, returnedNotes } from './returnedNotes.ts'

/** A note that could not be sent, and goes back to a composer. */
interface UnsentNote extends NewDraft {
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
  /** The ids of files that are not uploaded yet. */
  waiting?: string[]
}

type RestoreNote = (note: UnsentNote) => void

const notesOf = (window?: string) =>
  new StorageListState<SentNote>({
    ...ownedByWindow('sentNotes', window),
    example: { id: '', content: '', attachments: [], references: [] },
  })

function createSentNotes() {
  const storage = notesOf()
  const composers: RestoreNote[] = []
  const interrupted = observable.array<SentNote>([], { deep: false })
  function removeSentNote(id: string) {
    storage.removeByFind((note) => note.id === id)
    // There may have been room for one copy only.
    noteDrafts.flushContentDrafts()
  }

  /** Puts a note back into the open composer, or else into the draft of the next one. */
  function returnToComposer(note: UnsentNote) {
    const composer = composers.at(-1)
    if (composer) composer(note)
    else {
      const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
      const { content, type } = text.value
      // Files alone change neither the words that are there nor their open suggestions.
      if (!note.content && !note.suggested) text.save({ ...text.value, type: type ?? note.type })
      else
        text.save({
          content: prependText(note.content, content),
          // The document of one text would lack the words of the other.
          suggested: content ? undefined : note.suggested,
          type: note.type ?? type,
        })
      files.save(mergeAttachments(note.attachments, files.list))
    }
    noteDrafts.flushContentDrafts()
  }

  function takeFrom(window: string): SentNote[] {
    const left = notesOf(window)
    const notes = left.list
    left.clear()
    if (notes.length > 0) storage.save([...storage.list, ...notes])
    return notes
  }

  async function recover(note: SentNote) {
    const { attempts = [] } = note
    if (!(await arrivesSoon(note))) {
      await whenComposed()
      returnToComposer(note)
      // On phones, the composer is closed.
      RootStore.Get(ToastPlugin).error(translations.t('note-not-sent'))
      for (const attempt of [note, ...attempts]) returnedNotes.add(attempt)
    }
    removeSentNote(note.id)
  }

  return {
    returnToComposer,
    recover,

    /** Notes that wait for files without a composer, such as those of a closed page. `composer/resumeSent.ts` sends them. */
    interrupted,

    /** The ids of the files for which sent notes wait, those of other windows included. */
    waitingFiles: () =>
      windowsWith('sentNotes').flatMap((id) => notesOf(id).list.flatMap(({ waiting = [] }) => waiting)),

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

    /** Whether notes are still on their way, those of other tabs included. */
    isSending: () => windowsWith('sentNotes').some((id) => notesOf(id).list.length > 0),

    /** For notes that were on their way when this window was reloaded, or another one closed. */
    recoverSentNotes(window?: string) {
      const notes = window === undefined ? storage.load() : takeFrom(window)
      // Each goes before those that are in the composer already.
      for (const note of notes.toReversed()) {
        if (note.waiting?.length) interrupted.push(note)
        else recover(note).catch((error) => console.error('Recovering an unsent note failed:', error))
      }
    },
  }
}

export const prependText = (returned: string, newer: string) =>
  [returned, newer].filter((text) => text.trim()).join('\n\n')

/**
 * Keeps new notes on the device until the service has confirmed them, or closing the page would lose them. Those that
 * fail go back to the composer.
 */
export const sentNotes = createSentNotes()
