import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** A file or folder that the service did not take. */
export interface Refused {
  name: string
  reason?: string
}

/** Names that a message has room for. */
const mostNamed = 5

/** One message for all of them, with the first reason. */
export function announceRefused(refused: readonly Refused[]) {
  const [first] = refused
  if (!first) return
  const names = refused.slice(0, mostNamed).map(({ name }) => name)
  const more = refused.length > mostNamed ? ' …' : ''
  const reason = first.reason ?? translations.t('upload-failed-retry')
  RootStore.Get(ToastPlugin).error(`${names.join(', ')}${more}: ${reason}`)
}
