import { translations } from '../../texts/translations.ts'
import type { ChangeForm, Provider } from './authForm.ts'
import { showError } from './messages.ts'
import { signInThroughProvider } from './signInThroughProvider.ts'
import { whileBusy } from './whileBusy.ts'

/** The user closed the phone's own sign-in sheet: they know, so nothing is said. */
const isCancelled = (error: unknown) =>
  typeof error === 'object' && error !== null && 'code' in error && error.code === 'CANCELLED'

export const pressProvider = (provider: Provider, change: ChangeForm) =>
  whileBusy(provider, change, 'authentication-failed', async () => {
    try {
      showError(translations.t(await signInThroughProvider(provider)))
    } catch (error) {
      if (!isCancelled(error)) throw error
    }
  })
