import { type ChangeNotes, changeEach } from '../../notes/commands/changeNotes.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { emitTagsRefresh } from '../../transport/event.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { sendChange } from '../../transport/notes/noteChanges.ts'
import { invalidateNoteQueries } from '../../transport/queryClient.ts'

/** Changes the selected notes under a toast, then reloads the lists once. What failed stays selected. */
export const changeSelected: ChangeNotes = async (notes, edit) => {
  const { t } = translations
  const changes = changeEach(notes, edit, sendChange)
  const outcome = changes.then(({ length }) => {
    if (length < notes.length) throw new Error(`${notes.length - length} notes could not be changed`)
  })
  const toast = RootStore.Get(ToastPlugin).promise(outcome, {
    loading: t('in-progress'),
    success: <b>{t('your-changes-have-been-saved')}</b>,
    error: <b>{t('operation-failed')}</b>,
  })
  await Promise.allSettled([toast])
  const changed = await changes
  invalidateNoteQueries()
  reloadFileLists()
  emitTagsRefresh()
  deselect(changed.map(({ id }) => id))
  return changed
}

/** Other notes may have been selected meanwhile, in another list. */
function deselect(ids: readonly string[]) {
  const store = RootStore.Get(QuenzoStore)
  const rest = store.curMultiSelectIds.filter((id) => !ids.includes(id))
  if (rest.length === 0) store.onMultiSelectRest()
  else store.curMultiSelectIds = rest
}
