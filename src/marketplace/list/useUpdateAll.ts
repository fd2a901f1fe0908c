import { useState } from 'react'
import { useSyncAppUpdates } from '../../apps/contributions/useSyncAppUpdates.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useStageUpgrade } from '../installationMutations.ts'
import { stageAllUpdates, type UpdateAllCounts } from './stageAllUpdates.ts'

interface UpdateAllProgress {
  completed: number
  total: number
}

/** Updates all of the user's Apps and shows the result in a toast. Continues after the page is left. */
export function useUpdateAll() {
  const { t } = useTranslation()
  const [progress, setProgress] = useState<UpdateAllProgress>()
  const sync = useSyncAppUpdates()
  const stage = useStageUpgrade()

  function report({ updated, reviewRequired, failed }: UpdateAllCounts) {
    const toasts = RootStore.Get(ToastPlugin)
    const values = { updated, reviewRequired, failed }
    if (failed > 0) toasts.error(t('marketplace-update-all-partial', values))
    else if (reviewRequired > 0) toasts.success(t('marketplace-update-all-review', values))
    else toasts.success(t('marketplace-update-all-success', { count: updated }))
  }

  async function updateAll(expected: number) {
    const toasts = RootStore.Get(ToastPlugin)
    setProgress({ completed: 0, total: expected })
    try {
      const updates = await sync.mutateAsync()
      setProgress({ completed: 0, total: updates.length })
      if (updates.length === 0) toasts.success(t('marketplace-update-all-none'))
      else {
        const onProgress = (completed: number, total: number) => setProgress({ completed, total })
        report(await stageAllUpdates(updates, stage.mutateAsync, onProgress))
      }
    } catch (error) {
      toasts.error((error instanceof Error && error.message) || t('operation-failed'))
    } finally {
      setProgress(undefined)
    }
  }

  return { progress, updateAll }
}
