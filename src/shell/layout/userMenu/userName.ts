import { RootStore } from '../../../stores/RootStore.ts'
import { UserStore } from '../../../stores/user/UserStore.ts'

/** What the signed-in user is called. Read it in an observer. */
export function userName(): string {
  const { nickname, name } = RootStore.Get(UserStore)
  return nickname || name || 'User'
}
