import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** Larger batches would hold up the service's other requests. */
const batchSize = 100

/** Changes each note and returns the ids of those that failed. */
export async function changeNotes(ids: readonly string[], change: (id: string) => Promise<unknown>) {
  const failed: string[] = []
  for (let start = 0; start < ids.length; start += batchSize) {
    const batch = ids.slice(start, start + batchSize)
    const results = await Promise.allSettled(batch.map(change))
    failed.push(...batch.filter((_, index) => results[index]?.status === 'rejected'))
  }
  return failed
}

/**
 * Changes the selected notes under a toast, then reloads the lists once. What failed stays selected. Rejects if
 * anything has failed.
 */
export async function changeSelected(change: (id: string) => Promise<unknown>, reload: () => void) {
  const store = RootStore.Get(QuenzoStore)
  const { t } = translations
  async function run() {
    const ids = [...store.curMultiSelectIds]
    const failed = await changeNotes(ids, change)
    reload()
    store.updateTicker += 1
    // Other notes may have been selected meanwhile, in another list.
    const changed = new Set(ids.filter((id) => !failed.includes(id)))
    const rest = store.curMultiSelectIds.filter((id) => !changed.has(id))
    if (rest.length === 0) store.onMultiSelectRest()
    else store.curMultiSelectIds = rest
    if (failed.length > 0) throw new Error(`${failed.length} notes could not be changed`)
  }
  await RootStore.Get(ToastPlugin).promise(run(), {
    loading: t('in-progress'),
    success: <b>{t('your-changes-have-been-saved')}</b>,
    error: <b>{t('operation-failed')}</b>,
  })
}
