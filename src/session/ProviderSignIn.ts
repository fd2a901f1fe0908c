import { DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { getTokenData } from '../stores/user/getTokenData.ts'
import { ShowTwoFactorModal } from '../stores/user/ShowTwoFactorModal.tsx'
import { toTokenData } from '../stores/user/sessionToken.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { navigate } from '../transport/navigate.ts'
import { signInWithProvider } from '../transport/session/signInWithProvider.ts'

const showError = (text: string) => RootStore.Get(ToastPlugin).error(text)

/**
 * One attempt to complete a sign-in. Anybody can write such an address, so what it says of the user holds only until the service has confirmed
 * it: a foreign token would otherwise travel with every file that the page opens.
 */
export class ProviderSignIn {
  readonly #parameters: URLSearchParams
  readonly #user = RootStore.Get(UserStore)
  readonly #earlier = this.#user.tokenData.value
  #isConfirmed = true

  constructor(parameters: URLSearchParams) {
    this.#parameters = parameters
  }

  /** Resolves with the reason of a failure, or undefined while a dialog asks for a code and after a success. */
  async finish(): Promise<string | undefined> {
    const get = (name: string) => this.#parameters.get(name)
    const failed = translations.t('login-failed')
    const error = get('error')
    if (error) {
      showError(`${failed}: ${error}`)
      return error
    }
    const userId = get('userId')
    if (get('requiresTwoFactor') === 'true' && userId) {
      this.#isConfirmed = false
      const user = { ...this.#earlier?.user, id: userId }
      this.#user.tokenData.save(toTokenData({ ...this.#earlier, requiresTwoFactor: true, user }))
      ShowTwoFactorModal(this.checkCode)
      return undefined
    }
    const token = get('token')
    if (get('success') === 'true' && token) return (await this.#adoptToken(token)) ? this.#leave() : failed

    const data = await getTokenData()
    if (data?.requiresTwoFactor) {
      ShowTwoFactorModal(this.checkCode)
      return undefined
    }
    if (data?.user.id) return this.#leave()
    showError(failed)
    return failed
  }

  /** Returns whether the service knows the token as that of this session's own user. */
  async #adoptToken(token: string): Promise<boolean> {
    const { id } = this.#user
    this.#isConfirmed = false
    event.emit('user:token', toTokenData({ user: { id }, token }))
    const data = await getTokenData()
    this.#isConfirmed = data !== null && data.user.id !== '' && data.user.id === this.#earlier?.user.id
    this.restoreUser()
    return this.#isConfirmed
  }

  #leave(): undefined {
    navigate('/')
  }

  /** Puts back what the address has replaced without a right to. After a sign-out there is nothing to put back. */
  restoreUser() {
    if (!this.#isConfirmed && this.#user.isLogin) this.#user.tokenData.save(this.#earlier)
  }

  readonly checkCode = async (twoFactorCode: string) => {
    const userId = this.#parameters.get('userId') || this.#user.id
    if (!userId) {
      showError(translations.t('verification-failed'))
      return { ok: false, error: 'Missing user ID' }
    }
    const result = await signInWithProvider('oauth-2fa', {
      userId,
      twoFactorCode,
      callbackUrl: '/',
      redirect: false,
    })
    if (result?.ok) {
      this.#isConfirmed = true
      event.emit('user:twoFactorResult', { success: true })
      await getTokenData()
      DialogStore.close()
      this.#leave()
    } else {
      // Not as an event: that would show a second, vaguer message.
      showError(result?.error || translations.t('invalid-2fa-code'))
    }
    return result
  }
}
