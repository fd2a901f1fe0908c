import { TRPCClientError } from '@trpc/client'
import type { SignInScreen } from '../../contracts/accounts/signInScreen.ts'
import { setWorkspaceTitle } from '../../stores/user/appTitle.ts'
import { lastProviders } from './ProviderButtons.tsx'
import { visitorApi } from './visitorApi.ts'

/** Of a service that has no such settings. */
const defaults: SignInScreen = {
  title: '',
  footer: '',
  isRegistrationOpen: true,
  sendsMails: true,
  providers: null,
}

const timeLimit = 5_000

/** One that can't be reached, or fails, has most likely the same providers as on the last visit. */
function withoutSettings(error: unknown): SignInScreen {
  const isUnknown = error instanceof TRPCClientError && error.data?.code === 'NOT_FOUND'
  return isUnknown ? defaults : { ...defaults, providers: lastProviders() }
}

/** Loads the administrator's settings for the sign-in screen. Never rejects. */
export async function loadSignInScreen(): Promise<SignInScreen> {
  const signal = AbortSignal.timeout(timeLimit)
  const screen = await visitorApi.workspace.signInScreen.query(undefined, { signal }).catch(withoutSettings)
  setWorkspaceTitle(screen.title)
  return screen
}
