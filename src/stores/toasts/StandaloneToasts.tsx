import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from './Toast.ts'
import { ToastHost } from './ToastHost.tsx'

/**
 * Renders toasts where the application is not mounted, and no dialogs: on the sign-in screen, a question of the ended session
 * would lie above the form.
 */
export function StandaloneToasts() {
  RootStore.Get(ToastPlugin)
  return <ToastHost />
}
