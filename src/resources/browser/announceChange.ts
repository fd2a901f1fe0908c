import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { isPartlyRefused } from '../data/sendInParts.ts'

interface AnnounceOptions<Answer> {
  /** The number of files. */
  count?: number
  /** Returns what takes the change back, if it can be taken back. */
  undo?: (answer: Answer) => (() => Promise<unknown>) | null
}

/**
 * Shows a message when a change of files has succeeded or failed: its name or what the answer says. After a part of it, both.
 * Resolves to whether all of it succeeded.
 */
export async function announceChange<Answer>(
  change: Promise<Answer>,
  text: string | ((answer: Answer) => string),
  { count, undo }: AnnounceOptions<Answer> = {},
): Promise<boolean> {
  const toast = RootStore.Get(ToastPlugin)
  const fail = (error: unknown) => toast.error(refusalOf(error) ?? translations.t('operation-failed'))
  const succeed = (answer: Answer, changed = count) => {
    const message =
      (typeof text === 'string' ? translations.t(text) : text(answer)) +
      (changed === undefined ? '' : ` · ${changed}`)
    const takeBack = undo?.(answer)
    const announce = () => void toast.success(message, takeBack ? undoOrFail : undefined)
    const undoOrFail = () =>
      takeBack?.().catch((error) => {
        fail(error)
        announce()
      })
    announce()
  }
  try {
    succeed(await change)
    return true
  } catch (error) {
    if (isPartlyRefused<Answer>(error)) succeed(error.answers, error.acceptedIds.length)
    fail(error)
    return false
  }
}

/** Why the service has refused a change, which says how to go on. */
export function refusalOf(error: unknown): string | undefined {
  const code = errorCode(error)
  if (code === 'CONFLICT') {
    return translations.t(/recycle bin/.test(String(error)) ? 'file-not-in-trash' : 'folder-name-taken')
  }
  if (code === 'NOT_FOUND') return translations.t(/folder/.test(String(error)) ? 'folder-gone' : 'file-gone')
  return code === 'BAD_REQUEST' && error instanceof Error ? error.message : undefined
}
