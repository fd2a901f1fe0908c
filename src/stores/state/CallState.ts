import { makeObservable, observable } from 'mobx'
import { isDesktopShell } from '../../platform/desktopShell.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { handleUnauthorized } from '../user/handleUnauthorized.ts'
import { BooleanState } from './BooleanState.ts'
import { online } from './online.ts'

export interface CallOptions {
  /** Skips calls while another one is running. On by default. */
  loadingLock?: boolean
  /** Shows errors in a toast instead of throwing them. On by default. */
  autoAlert?: boolean
  /** Toast after a call that returned something. */
  successMsg?: string
  /** Opens the sign-in screen when the session has ended. On by default. */
  autoAuthRedirect?: boolean
}

/** Base class of values that come from an asynchronous function: locking, loading flag and toasts. */
export abstract class CallState {
  readonly loading = new BooleanState()
  loadingLock: boolean
  autoAlert: boolean
  successMsg: string
  autoAuthRedirect: boolean
  /** Message of the last error that was not thrown. */
  errMsg = ''

  constructor({
    loadingLock = true,
    autoAlert = true,
    successMsg = '',
    autoAuthRedirect = true,
  }: CallOptions) {
    this.loadingLock = loadingLock
    this.autoAlert = autoAlert
    this.successMsg = successMsg
    this.autoAuthRedirect = autoAuthRedirect
    makeObservable(this, { errMsg: observable })
  }

  protected get isLocked() {
    return this.loadingLock && this.loading.value
  }

  /** Returns undefined after an error that was shown. */
  protected async run<Result>(call: () => Promise<Result>): Promise<Result | undefined> {
    this.loading.setValue(true)
    try {
      return await call()
    } catch (error) {
      if (!this.autoAlert || !online.value) throw error
      this.#showError(error)
      return undefined
    } finally {
      this.loading.setValue(false)
    }
  }

  protected showSuccess(result: unknown) {
    if (this.autoAlert && this.successMsg && result) RootStore.Get(ToastPlugin).success(this.successMsg)
  }

  #showError(error: unknown) {
    if (handleUnauthorized(error, { redirect: this.autoAuthRedirect })) return
    this.errMsg = errorMessage(error)
    if (!isDesktopWithoutEndpoint()) RootStore.Get(ToastPlugin).error(this.errMsg)
  }
}

export const errorMessage = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** True in a desktop application with no service configured yet, where every call is expected to fail. */
export const isDesktopWithoutEndpoint = () => isDesktopShell() && !deviceStorage.get('quenzoEndpoint')
