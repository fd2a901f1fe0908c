import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { isSignInPath } from '../../platform/bootPath.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { event } from '../../transport/event.ts'
import { navigate } from '../../transport/navigate.ts'
import { forgetList } from '../../transport/notes/notePrefetch.ts'
import { signInWithProvider } from '../../transport/session/signInWithProvider.ts'
import { removed } from '../legacyApi/removed.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { StorageState } from '../state/StorageState.ts'
import { resetAppearance } from './appearance.ts'
import { ShowTwoFactorModal } from './ShowTwoFactorModal.tsx'
import { type ReceivedToken, toTokenData } from './sessionToken.ts'

/** The signed-in user, stored on the device. */
export class UserStore {
  readonly sid = 'user'
  readonly tokenData = new StorageState<TokenData | null>({ key: 'quenzoToken', default: null })
  /** Whether this page has handled a sign-in. */
  isSetup = false
  readonly userInfo = new PromiseState({ function: removed.query })
  readonly canRegister = new PromiseState({ function: removed.query })

  get id(): string {
    return this.tokenData.value?.user.id ?? ''
  }

  get name(): string {
    return this.tokenData.value?.user.name ?? ''
  }

  get nickname(): string {
    return this.tokenData.value?.user.nickname ?? ''
  }

  get role(): string {
    return this.tokenData.value?.user.role ?? ''
  }

  get image(): string {
    return this.tokenData.value?.user.image ?? ''
  }

  get token(): string | null {
    return this.tokenData.value?.token ?? null
  }

  get requiresTwoFactor(): boolean {
    return this.tokenData.value?.requiresTwoFactor ?? false
  }

  get isSuperAdmin(): boolean {
    return this.role === 'superadmin'
  }

  get isLogin(): boolean {
    return Boolean(this.token)
  }

  /** Stores the data of a sign-in, or clears it on a sign-out (null), and navigates accordingly. */
  handleToken(received: ReceivedToken | null, next?: () => void) {
    const path = window.location.pathname
    if (!received?.user && !received?.token) {
      const wasSetup = this.isSetup
      this.clear()
      if (wasSetup && !isSignInPath(path) && !isOpenToVisitors(path)) navigate('/signin')
      return
    }
    this.tokenData.save(toTokenData(received))
    this.isSetup = true
    if (this.requiresTwoFactor) this.showTwoFactorDialog(this.id)
    else if (isSignInPath(path)) navigate('/')
    next?.()
  }

  clear() {
    this.tokenData.clear()
    this.isSetup = false
    // Written by older clients.
    deviceStorage.remove('token')
    resetAppearance()
    forgetList()
    event.emit('user:clear', this)
  }

  showTwoFactorDialog(userId: string) {
    if (this.requiresTwoFactor) ShowTwoFactorModal((code) => this.handleTwoFactorAuth(code, userId))
  }

  /** Verifies the one-time code of a sign-in. Returns whether it was right. */
  async handleTwoFactorAuth(twoFactorCode: string, userId: string): Promise<boolean> {
    if (!userId) {
      event.emit('user:twoFactorResult', { success: false, error: 'Missing user ID' })
      return false
    }
    const result = await signInWithProvider('oauth-2fa', { userId, twoFactorCode, callbackUrl: '/' })
    if (result?.ok) {
      event.emit('user:twoFactorResult', { success: true })
      return true
    }
    const error = result?.error || 'Invalid verification code'
    console.error('Two-factor sign-in failed:', error)
    event.emit('user:twoFactorResult', { success: false, error })
    return false
  }
}

const publicPaths = ['/share', '/ai-share', '/oauth-callback', '/@', '/blog/']

/** Whether a page stays open when the session ends: these need none. */
export const isOpenToVisitors = (path: string) =>
  path === '/signup' || publicPaths.some((part) => path.includes(part))
