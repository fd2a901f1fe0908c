import { event } from '../transport/event.ts'
import { isUnauthorized } from '../transport/isUnauthorized.ts'
import { RootStore } from './RootStore.ts'
import { ToastPlugin } from './Toast.ts'

/**
 * Answers whether a call failed because its session has ended, and then leads to the sign-in screen: that says more
 * than an error for each call that was under way.
 */
export function leaveEndedSession(failure: unknown, { redirect = true } = {}): boolean {
  if (!isUnauthorized(failure)) return false
  RootStore.Get(ToastPlugin).remove()
  if (redirect) event.emit('user:signout')
  return true
}
