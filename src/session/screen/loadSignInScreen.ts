import type { SignInScreen } from '../../contracts/accounts/signInScreen.ts'
import { setWorkspaceTitle } from '../../stores/user/appTitle.ts'
import { visitorApi } from './visitorApi.ts'

/** Used if the request fails or times out. */
const defaults: SignInScreen = { title: '', footer: '', isRegistrationOpen: true, providers: null }

const timeLimit = 5_000

/** Loads the administrator's settings for the sign-in screen. Never rejects. */
export async function loadSignInScreen(): Promise<SignInScreen> {
  const signal = AbortSignal.timeout(timeLimit)
  const screen = await visitorApi.workspace.signInScreen.query(undefined, { signal }).catch(() => defaults)
  setWorkspaceTitle(screen.title)
  return screen
}
