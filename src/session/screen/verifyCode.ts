import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/auth.ts'
import type { ChangeForm } from './authForm.ts'
import { finishSignIn } from './finishSignIn.ts'
import { showError } from './messages.ts'
import { requestOptions } from './requestOptions.ts'
import { whileBusy } from './whileBusy.ts'

/** Ends a sign-in that waits for the code of the user's authenticator. */
export const verifyCode = (code: string, change: ChangeForm) =>
  whileBusy('credentials', change, 'invalid-2fa-code', async () => {
    const { error } = await authClient.twoFactor.verifyTotp({ code }, requestOptions())
    if (error) showError(translations.t('invalid-2fa-code'))
    else await finishSignIn()
  })
