import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'

/**
 * Shows a message when a change of files has succeeded or failed: its name, and the number of files if given, or what
 * the answer says. Resolves to whether it succeeded.
 */
export async function announceChange<Answer>(
  change: Promise<Answer>,
  text: string | ((answer: Answer) => string),
  count?: number,
): Promise<boolean> {
  const toast = RootStore.Get(ToastPlugin)
  try {
    const answer = await change
    const message = typeof text === 'string' ? translations.t(text) : text(answer)
    toast.success(message + (count === undefined ? '' : ` · ${count}`))
    return true
  } catch (error) {
    toast.error(refusalOf(error) ?? translations.t('operation-failed'))
    return false
  }
}

/** Why the service has refused a change, which says how to go on. */
export function refusalOf(error: unknown): string | undefined {
  const code = errorCode(error)
  if (code === 'CONFLICT') return translations.t('folder-name-taken')
  if (code === 'NOT_FOUND') return translations.t(/folder/.test(String(error)) ? 'folder-gone' : 'file-gone')
  return code === 'BAD_REQUEST' && error instanceof Error ? error.message : undefined
}
