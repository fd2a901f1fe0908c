import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { apiUrl } from '../apiOrigin.ts'
import { event } from '../event.ts'
import { navigate } from '../navigate.ts'
import { serviceFetch } from '../serviceFetch.ts'
import { flushPendingSignOut } from './pendingSignOut.ts'
import { sendSignIn } from './signInMark.ts'

interface SecondFactor {
  userId: string
  twoFactorCode: string
  callbackUrl?: string
  /** Navigates to `callbackUrl` once the code is accepted; the result is then undefined. */
  redirect?: boolean
}

type SignInResult =
  { ok: true; status: number; token: string } | { ok: false; status: number; error: string | undefined }

/** Completes a sign-in that waits for its one-time code. Never rejects. */
export async function signInWithProvider(
  provider: string,
  { userId, twoFactorCode, callbackUrl, redirect }: SecondFactor,
): Promise<SignInResult | undefined> {
  if (provider !== 'oauth-2fa') return { ok: false, error: 'Unsupported provider', status: 400 }
  try {
    await flushPendingSignOut()
    const response = await sendSignIn(() =>
      serviceFetch(apiUrl('/api/auth/verify-2fa'), {
        method: 'POST',
        // A cookie names the sign-in that waits. Without this option, another origin would not get it.
        credentials: 'include',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ userId, code: twoFactorCode }),
      }),
    )
    const answer: TokenData & { error?: string } = await response.json()
    if (!response.ok) return { ok: false, error: answer.error, status: response.status }
    event.emit('user:token', answer)
    if (!redirect) return { ok: true, status: response.status, token: answer.token }
    navigate(callbackUrl || '/')
    return undefined
  } catch (error) {
    console.error('SignIn error:', error)
    return { ok: false, error: (error instanceof Error && error.message) || 'Unknown error', status: 500 }
  }
}
