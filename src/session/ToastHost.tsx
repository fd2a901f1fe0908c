import { AppProvider } from '../stores/AppProvider.tsx'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/Toast.ts'

/** The stores' own views for a page without the application: the toasts. */
export function ToastHost() {
  RootStore.Get(ToastPlugin)
  return <AppProvider />
}
