import { event } from '../../transport/event.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'

/**
 * If the session has ended, opens the sign-in screen instead of showing a toast for each failed request. Returns whether
 * that was the cause of the error.
 */
export function handleUnauthorized(error: unknown, { redirect = true } = {}): boolean {
  if (!isUnauthorized(error)) return false
  RootStore.Get(ToastPlugin).remove()
  if (redirect) event.emit('user:signout')
  return true
}
