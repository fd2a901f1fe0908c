import { makeObservable, observable } from 'mobx'
import { BooleanState } from './BooleanState.ts'
import { isDesktopWithoutEndpoint } from './isDesktopWithoutEndpoint.ts'
import { leaveEndedSession } from './leaveEndedSession.ts'
import { messageOf } from './messageOf.ts'
import { online } from './online.ts'
import { RootStore } from './RootStore.ts'
import { ToastPlugin } from './Toast.ts'

export interface CallOptions {
  /** While a call runs, further ones return at once. On by default. */
  loadingLock?: boolean
  /** Failures are shown instead of thrown. On by default. */
  autoAlert?: boolean
  /** Shown after a call that had a result. */
  successMsg?: string
  /** A session that has ended leads to the sign-in screen. On by default. */
  autoAuthRedirect?: boolean
}

/** What all holders of asynchronous values share: one call at a time, and what people hear of its outcome. */
export abstract class CallState {
  readonly loading = new BooleanState()
  loadingLock: boolean
  autoAlert: boolean
  successMsg: string
  autoAuthRedirect: boolean
  /** Of the last failure that was not thrown. */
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

  /** Answers nothing after a failure that was shown. */
  protected async attempt<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    this.loading.setValue(true)
    try {
      return await work()
    } catch (failure) {
      if (!this.autoAlert || !online.value) throw failure
      this.#show(failure)
      return undefined
    } finally {
      this.loading.setValue(false)
    }
  }

  protected announce(result: unknown) {
    if (this.autoAlert && this.successMsg && result) RootStore.Get(ToastPlugin).success(this.successMsg)
  }

  #show(failure: unknown) {
    if (leaveEndedSession(failure, { redirect: this.autoAuthRedirect })) return
    this.errMsg = messageOf(failure)
    if (!isDesktopWithoutEndpoint()) RootStore.Get(ToastPlugin).error(this.errMsg)
  }
}
