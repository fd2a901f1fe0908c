import { RootStore } from '../../../stores/RootStore.ts'
import { errorMessage } from '../../../stores/state/CallState.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'

/** Runs an action and shows a toast if it fails. */
export async function withToast(action: () => Promise<void>) {
  try {
    await action()
  } catch (error) {
    RootStore.Get(ToastPlugin).error(errorMessage(error))
  }
}
