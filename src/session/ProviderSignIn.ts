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
 * One attempt to complete a sign-in. The URL is untrusted: its user and token are discarded unless the service confirms
 * them, or a foreign token would be sent with every file request.
 */
export class ProviderSignIn {
  readonly #parameters: URLSearchParams
  readonly #user = RootStore.Get(UserStore)
  readonly #earlier = this.#user.tokenData.value
  #isConfirmed = true

  constructor(parameters: URLSearchParams) {
    this.#parameters = parameters
  }

  /** Resolves to the error, or to undefined after a success and while a dialog asks for a code. */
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

  /** Returns whether the token belongs to the user of this session. */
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

  /** Restores the user if the URL's data was not confirmed. Does nothing after a sign-out. */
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
      // No event: its handler would show a second, less specific toast.
      showError(result?.error || translations.t('invalid-2fa-code'))
    }
    return result
  }
}
