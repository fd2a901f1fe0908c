import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { formatFirst } from '../../texts/formatList.ts'
import { translations } from '../../texts/translations.ts'

/** A file or folder that the service did not take. */
export interface Refused {
  name: string
  reason?: string
}

/** One message for all of them, with the first reason. */
export function announceRefused(refused: readonly Refused[]) {
  const [first] = refused
  if (!first) return
  const names = formatFirst(refused.map(({ name }) => name))
  const reason = first.reason ?? translations.t('upload-failed-retry')
  RootStore.Get(ToastPlugin).error(`${names}: ${reason}`)
}
