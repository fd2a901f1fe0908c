import { translations } from '../../texts/translations.ts'
import type { AuthForm, ChangeForm } from './authForm.ts'
import { showError } from './messages.ts'

/** Runs an action while everything else on the screen waits. `failure` is what the user reads if it breaks. */
export async function whileBusy(
  busy: NonNullable<AuthForm['busy']>,
  change: ChangeForm,
  failure: string,
  action: () => Promise<unknown>,
) {
  change({ busy })
  try {
    await action()
  } catch {
    showError(translations.t(failure))
  }
  change({ busy: undefined })
}
