import { RootStore } from '../stores/RootStore.ts'
import { UserStore } from '../stores/user/UserStore.ts'

/** The signed-in user's display name. Call it in an observer. */
export function userName(): string {
  const { nickname, name } = RootStore.Get(UserStore)
  return nickname || name || 'User'
}
