import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { ShowEditQuenzoModel } from '../../notes/dialogs/ShowEditQuenzoModel.tsx'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import {
  useArchiveNote,
  useConvertNote,
  useRestoreNote,
  useTrashNote,
} from '../../transport/notes/noteMutations.ts'
import { type Deck, withLatest, withoutCard, withRestored } from './deck.ts'
import { UndoToast } from './UndoToast.tsx'

type SetDeck = (change: (deck: Deck) => Deck) => void

/** What people do with the card on top. A call that fails leaves the deck as it is. */
export function useWalkActions(deck: Deck | undefined, setDeck: SetDeck) {
  const trashNote = useTrashNote()
  const archiveNote = useArchiveNote()
  const convertNote = useConvertNote()
  const { mutateAsync: restore } = useRestoreNote()
  const isPending = trashNote.isPending || archiveNote.isPending || convertNote.isPending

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
      const trashed = await trashNote.mutateAsync({ id: note.id }).catch(() => undefined)
      if (!trashed) return
      setDeck((now) => withoutCard(now, note.id))
      offerUndo(note, place)
    },

    async archive({ id }: Note) {
      if (isPending) return
      const archived = await archiveNote.mutateAsync({ id, archived: true }).catch(() => undefined)
      if (!archived) return
      setDeck((now) => withoutCard(now, id))
      RootStore.Get(ToastPlugin).success(translations.t('archived'))
    },

    async convert({ id, type }: Note) {
      if (isPending) return
      const toType = type === 'NOTE' ? 'QUENZ' : 'NOTE'
      const converted = await convertNote.mutateAsync({ id, toType }).catch(() => undefined)
      if (converted) setDeck((now) => withLatest(now, [converted]))
    },

    edit(note: Note) {
      RootStore.Get(QuenzoStore).curSelectedNote = toLegacyNote(note)
      ShowEditQuenzoModel('3xl', 'edit')
    },
  }
}
