import { reaction } from 'mobx'
import { translations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { navigate } from '../../transport/navigate.ts'
import { DialogStore } from '../DialogStore.ts'
import { QuenzoStore } from '../notes/QuenzoStore.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../Toast.ts'
import type { ReceivedToken } from './tokenData.ts'
import { UserStore } from './UserStore.ts'
import { isOpenToVisitors } from './visitorPaths.ts'

/** Keeps the user store in step with sign-ins and sign-outs. Answers the function that ends this. */
export function followSession() {
  const user = RootStore.Get(UserStore)

  const takeToken = (received: ReceivedToken | null) =>
    user.handleToken(received, () => {
      RootStore.Get(QuenzoStore)
        .config.call()
        .catch(() => {})
    })

  function waitForCode({ userId }: { userId: string | number }) {
    if (!userId) return console.error('Missing userId in showTwoFactor event:', { userId })
    const waiting = user.tokenData.value
    const id = String(userId)
    user.handleToken({ ...waiting, requiresTwoFactor: true, user: { ...waiting?.user, id } })
  }

  function endTwoFactor({ success }: { success: boolean }) {
    if (!success) return RootStore.Get(ToastPlugin).error(translations.t('verification-failed'))
    DialogStore.close()
    if (!user.requiresTwoFactor) navigate('/')
  }

  function leave() {
    const path = window.location.pathname
    if (isOpenToVisitors(path)) return
    user.clear()
    if (path !== '/signin') navigate('/signin')
  }

  event.on('user:token', takeToken)
  event.on('user:showTwoFactor', waitForCode)
  event.on('user:twoFactorResult', endTwoFactor)
  event.on('user:signout', leave)
  const endUserInfo = reaction(
    () => user.id,
    (id) => void user.userInfo.call({ id }),
    { fireImmediately: true },
  )
  return () => {
    event.off('user:token', takeToken)
    event.off('user:showTwoFactor', waitForCode)
    event.off('user:twoFactorResult', endTwoFactor)
    event.off('user:signout', leave)
    endUserInfo()
  }
}
