import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useTrashNote } from '../../transport/notes/noteMutations.ts'

/** Returns a function that moves a note to the trash, and never rejects: it shows a failure as a toast. */
export function useMoveToTrash() {
  const { t } = useTranslation()
  const trash = useTrashNote()
  return async (id: string) => {
    try {
      await trash.mutateAsync({ id })
      RootStore.Get(QuenzoStore).updateTicker += 1
    } catch {
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
    }
  }
}
