import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { type ChangeNotes, changeEach } from '../../notes/commands/changeNotes.ts'
import { selectedNotes } from '../../notes/commands/selectNotes.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { forgetNotes, showSavedNotes } from '../../transport/notes/cachedNoteLists.ts'
import { sendChange } from '../../transport/notes/noteChanges.ts'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { queryClient } from '../../transport/queryClient.ts'

export const changeSelected = changeUnderToast('your-changes-have-been-saved')
export const deleteSelected = changeUnderToast('delete-success')
const changeRestored = changeUnderToast('restored')

/**
 * Changes the selected notes under a toast, then reloads the lists once. The toast ends with the text of the key `done`, or
 * says where the notes are now and takes them back. What failed stays selected, and a second toast tells of the others.
 */
function changeUnderToast(done: string): ChangeNotes {
  return async (notes, edit, moved, undo) => {
    const store = RootStore.Get(QuenzoStore)
    const { t } = translations
    const before = selectedNotes()
    const ids = new Set(notes.map(({ id }) => id))
    const failed = new Set(ids)
    const saved: Note[] = []
    const deleted: string[] = []

    async function run() {
      const editOne: typeof edit = async (note, save) => {
        const answer = await edit(note, save)
        if (answer) saved.push(answer)
        else deleted.push(note.id)
        failed.delete(note.id)
        return answer
      }
      // Far down in a long list, where nothing is refetched, they would stay as they were.
      const showBatch = () =>
        optimisticChanges(queryClient).rebase(() => {
          showSavedNotes(queryClient, saved.splice(0))
          forgetNotes(queryClient, deleted.splice(0))
        })
      await changeEach(notes, editOne, sendChange, showBatch)
      if (failed.size > 0) throw new Error(`${failed.size} notes could not be changed`)
    }
    const toasts = RootStore.Get(ToastPlugin)
    const success = t(undo && moved ? moved : done)
    const isChanged = ({ id }: LegacyNote) => !failed.has(id)
    const takeBack = undo && (() => void changeRestored(before.filter(isChanged), undo))
    const toast = toasts.promise(run(), {
      loading: t('in-progress'),
      success: <b>{success}</b>,
      error: <b>{t('operation-failed')}</b>,
      undo: takeBack,
    })
    await toast.catch(() => {
      const value = notes.filter(isChanged).length
      if (value > 0) toasts.success(t('label-and-value', { label: success, value }), takeBack)
    })

    void invalidateNotes()
    reloadFileLists()
    // Other notes may have been selected meanwhile, in another list.
    store.curMultiSelectIds = store.curMultiSelectIds.filter((id) => !ids.has(id) || failed.has(id))
    if (store.curMultiSelectIds.length === 0) store.onMultiSelectRest()
    return notes.filter(isChanged)
  }
}
