import { AppProvider } from '../AppProvider.tsx'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from './Toast.ts'

/** Renders toasts where the application is not mounted, as on the sign-in screen. */
export function StandaloneToasts() {
  RootStore.Get(ToastPlugin)
  return <AppProvider />
}
