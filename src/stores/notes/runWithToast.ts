import { translations } from '../../texts/translations.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { handleUnauthorized } from '../user/handleUnauthorized.ts'
import { QuenzoStore } from './QuenzoStore.ts'

/**
 * Shows the outcome of a request in a toast, and makes screens reload. Never rejects: returns undefined after an error.
 * `autoAlert: false` omits the success toast.
 */
export async function runWithToast<Result>(
  request: Promise<Result>,
  { autoAlert = true } = {},
): Promise<Result | undefined> {
  const successMsg = translations.t('operation-success')
  try {
    const result = await new PromiseState({ function: () => request, autoAlert, successMsg }).call()
    RootStore.Get(QuenzoStore).updateTicker += 1
    return result
  } catch (error) {
    if (!handleUnauthorized(error)) RootStore.Get(ToastPlugin).error(errorMessage(error))
    return undefined
  }
}

/** The same for a request whose result does not matter: resolves to whether it succeeded. */
export async function succeedsWithToast(
  request: Promise<unknown>,
  options?: { autoAlert: boolean },
): Promise<boolean> {
  const done = request.then(() => true)
  return (await runWithToast(done, options)) === true
}
