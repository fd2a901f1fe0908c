import { reaction } from 'mobx'
import { signInPath } from '../../platform/bootPath.ts'
import { translations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { navigate } from '../../transport/navigate.ts'
import { DialogStore } from '../DialogStore.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import type { ReceivedToken } from './sessionToken.ts'
import { isOpenToVisitors, UserStore } from './UserStore.ts'
import { userSettings } from './userSettings.ts'

/** Updates the user store on sign-in and sign-out events. Returns a cleanup function. */
export function subscribeToSession() {
  const user = RootStore.Get(UserStore)

  const onToken = (received: ReceivedToken | null) =>
    user.handleToken(received, () => {
      userSettings.call().catch(() => {})
    })

  function onTwoFactorRequired({ userId }: { userId: string | number }) {
    if (!userId) return console.error('Missing userId in showTwoFactor event:', { userId })
    const current = user.tokenData.value
    const id = String(userId)
    user.handleToken({ ...current, requiresTwoFactor: true, user: { ...current?.user, id } })
  }

  function onTwoFactorResult({ success }: { success: boolean }) {
    if (!success) return RootStore.Get(ToastPlugin).error(translations.t('verification-failed'))
    DialogStore.close()
    if (!user.requiresTwoFactor) navigate('/')
  }

  function onSignOut() {
    const { pathname, search, hash } = window.location
    if (isOpenToVisitors(pathname)) return
    // "Log out" has cleared the user already. Everybody else returns to the page that they had to leave.
    const returnsHere = user.isLogin
    user.clear()
    if (pathname !== '/signin') navigate(returnsHere ? signInPath(pathname + search + hash) : '/signin')
  }

  event.on('user:token', onToken)
  event.on('user:showTwoFactor', onTwoFactorRequired)
  event.on('user:twoFactorResult', onTwoFactorResult)
  event.on('user:signout', onSignOut)
  const stopLoadingUserInfo = reaction(
    () => user.id,
    (id) => void user.userInfo.call({ id }),
    { fireImmediately: true },
  )
  return () => {
    event.off('user:token', onToken)
    event.off('user:showTwoFactor', onTwoFactorRequired)
    event.off('user:twoFactorResult', onTwoFactorResult)
    event.off('user:signout', onSignOut)
    stopLoadingUserInfo()
  }
}
