import { startTransition, useState } from 'react'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { editNote } from '../../notes/card/editNote.ts'
import { type ChangeNotes, changeEach, type Edit } from '../../notes/commands/changeNotes.ts'
import {
  archivedText,
  archiveNotes,
  convertNotes,
  trashNotes,
  undoArchiving,
  undoTrashing,
} from '../../notes/commands/noteEdits.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { changeNote, type SaveChange } from '../../transport/notes/noteChanges.ts'
import { type Deck, withoutCard, withRestored } from './deck.ts'
import { type TakenMessage, UndoToast } from './UndoToast.tsx'

type SetDeck = (change: (deck: Deck) => Deck) => void
type EditNotes = (notes: LegacyNote[], change: ChangeNotes) => Promise<LegacyNote[]>

/** The deck shows the outcome. */
const saveQuietly: SaveChange = (change, input) => changeNote(change, input, { quiet: true })
const changeQuietly: ChangeNotes = (notes, edit) => changeEach(notes, edit, saveQuietly)

/** What people do with the card on top. A call that fails leaves the deck as it is. */
export function useWalkActions(deck: Deck | undefined, setDeck: SetDeck) {
  const [isPending, setPending] = useState(false)

  /** Nothing is said about a failure: the card only stays, or comes back. */
  async function change(note: Note, edit: EditNotes, onChanged?: () => void) {
    if (isPending) return
    setPending(true)
    const changed = await edit([toLegacyNote(note)], changeQuietly)
    // At once with the deck, which may take a while.
    startTransition(() => {
      if (changed.length > 0) onChanged?.()
      setPending(false)
    })
  }

  /** Takes a card out of the deck, and offers to put it back. */
  function take(note: Note, edit: EditNotes, putBack: Edit, message: TakenMessage) {
    const place = deck?.notes.findIndex(({ id }) => id === note.id) ?? 0
    return change(note, edit, () => {
      setDeck((now) => withoutCard(now, note.id))
      const toasts = RootStore.Get(ToastPlugin)
      const undo = async () => {
        const restored = await putBack(toLegacyNote(note), saveQuietly).catch(() => undefined)
        if (!restored) return
        setDeck((now) => withRestored(now, restored, place))
        toasts.dismiss(toast)
      }
      const toast = toasts.custom(() => <UndoToast {...message} onUndo={undo} />, { duration: 5000 })
    })
  }

  return {
    isPending,

    trash: (note: Note) =>
      take(note, trashNotes, undoTrashing, { icon: 'tabler:trash', text: 'delete-success' }),

    archive: (note: Note) =>
      take(note, archiveNotes, undoArchiving, { icon: 'eva:archive-outline', text: archivedText([note]) }),

    /** The deck shows the new type with the list of its notes. */
    convert: (note: Note) => change(note, convertNotes),

    edit: (note: Note) => editNote(toLegacyNote(note), '3xl'),
  }
}
