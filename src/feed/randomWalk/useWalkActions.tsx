import { useState } from 'react'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { editNote } from '../../notes/card/editNote.ts'
import { type ChangeNotes, changeEach } from '../../notes/commands/changeNotes.ts'
import { archiveNotes, convertNotes, trashNotes } from '../../notes/commands/noteEdits.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { changeNote } from '../../transport/notes/noteChanges.ts'
import { useRestoreNote } from '../../transport/notes/noteMutations.ts'
import { type Deck, withoutCard, withRestored } from './deck.ts'
import { UndoToast } from './UndoToast.tsx'

type SetDeck = (change: (deck: Deck) => Deck) => void

/** The deck shows the outcome. */
const changeQuietly: ChangeNotes = (notes, edit) =>
  changeEach(notes, edit, (change, input) => changeNote(change, input, { quiet: true }))

/** What people do with the card on top. A call that fails leaves the deck as it is. */
export function useWalkActions(deck: Deck | undefined, setDeck: SetDeck) {
  const { mutateAsync: restore } = useRestoreNote({ quiet: true })
  const [isPending, setPending] = useState(false)

  /** Resolves to whether the note has changed. Nothing is said about a failure: the card only stays, or comes back. */
  async function change(
    note: Note,
    edit: (notes: LegacyNote[], change: ChangeNotes) => Promise<LegacyNote[]>,
  ) {
    setPending(true)
    const changed = await edit([toLegacyNote(note)], changeQuietly)
    setPending(false)
    return changed.length > 0
  }

  function offerUndo(note: Note, place: number) {
    const toasts = RootStore.Get(ToastPlugin)
    const undo = async () => {
      const restored = await restore({ id: note.id }).catch(() => undefined)
      if (!restored) return
      setDeck((now) => withRestored(now, restored, place))
      toasts.dismiss(toast)
    }
    const toast = toasts.custom(() => <UndoToast onUndo={undo} />, { duration: 5000 })
  }

  return {
    isPending,

    async trash(note: Note) {
      if (isPending || !deck) return
      const place = deck.notes.findIndex(({ id }) => id === note.id)
      if (!(await change(note, trashNotes))) return
      setDeck((now) => withoutCard(now, note.id))
      offerUndo(note, place)
    },

    async archive(note: Note) {
      if (isPending || !(await change(note, archiveNotes))) return
      setDeck((now) => withoutCard(now, note.id))
      RootStore.Get(ToastPlugin).success(translations.t('note-archived'))
    },

    /** The deck shows the new type with the list of its notes. */
    async convert(note: Note) {
      if (!isPending) await change(note, convertNotes)
    },

    edit: (note: Note) => editNote(toLegacyNote(note), '3xl'),
  }
}
