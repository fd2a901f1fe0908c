import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/**
 * Shows a message when a change of files has succeeded or failed: its name, and the number of files if given. Resolves
 * to whether it succeeded.
 */
export async function announceChange(
  change: Promise<unknown>,
  key: string,
  count?: number,
): Promise<boolean> {
  const toast = RootStore.Get(ToastPlugin)
  try {
    await change
    toast.success(translations.t(key) + (count === undefined ? '' : ` · ${count}`))
    return true
  } catch {
    toast.error(translations.t('operation-failed'))
    return false
  }
}
