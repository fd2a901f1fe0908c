import { BaseStore } from '../stores/frame/BaseStore.ts'
import { leaveEndedSession } from '../stores/leaveEndedSession.ts'
import { RootStore } from '../stores/RootStore.ts'
import { type SessionUser, tokenOfSession } from '../stores/user/tokenData.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { identifyUser, resetIdentity } from '../transport/analytics.ts'
import { adoptDevice, pageUser } from '../transport/deviceOwner.ts'
import { homeFeedCache } from '../transport/homeFeedCache.ts'
import { onEndedSession } from '../transport/queryClient.ts'
import { leavePage } from './screen/leavePage.ts'

onEndedSession(leaveEndedSession)

/** Makes the page the user's own. Settles when the application may show, and can be called again at any time. */
export async function beginUserSession(user: SessionUser) {
  const former = pageUser.get()
  // Somebody else has signed in from another tab, and the stores of this page are full of the former user.
  if (former && former !== user.id) return leavePage(() => window.location.reload())
  adoptDevice(user.id)
  RootStore.Get(BaseStore).activateSidebarPreference(user.id)
  RootStore.Get(UserStore).tokenData.save(tokenOfSession(user))
  identifyUser(user.id, { email: user.email ?? undefined })
  await homeFeedCache
    .activate(user.id)
    .catch((error) => console.error('The last feed was not restored:', error))
}

/** Nobody is signed in any more. */
export async function endUserSession() {
  RootStore.Get(UserStore).clear()
  resetIdentity()
  await homeFeedCache.deactivate()
}
