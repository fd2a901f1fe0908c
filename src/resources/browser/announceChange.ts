import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'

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
  } catch (error) {
    toast.error(refusalOf(error) ?? translations.t('operation-failed'))
    return false
  }
}

/** Why the service has refused a change, which says how to go on. */
function refusalOf(error: unknown): string | undefined {
  const code = errorCode(error)
  if (code === 'CONFLICT') return translations.t('folder-name-taken')
  return code === 'BAD_REQUEST' && error instanceof Error ? error.message : undefined
}
