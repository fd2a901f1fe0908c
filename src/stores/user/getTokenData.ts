import type { TokenData } from '../../contracts/accounts/tokenData.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { event } from '../../transport/event.ts'
import { serviceFetch } from '../../transport/serviceFetch.ts'
import { RootStore } from '../RootStore.ts'
import { toTokenData } from './sessionToken.ts'
import { UserStore } from './UserStore.ts'

/** Fetches the user's profile and emits it as `user:token`. Returns null without a session. */
export async function getTokenData(): Promise<TokenData | null> {
  const { token } = RootStore.Get(UserStore)
  if (!token) return null
  try {
    const response = await serviceFetch(apiUrl('/api/auth/profile'), {
      // The token only names the user: the cookie authenticates the request.
      credentials: 'include',
      headers: { Authorization: `Bearer ${token}` },
    })
    if (!response.ok) return null
    const data = toTokenData({ ...(await response.json()), token })
    event.emit('user:token', data)
    return data
  } catch (error) {
    console.error('Failed to get token data:', error)
    return null
  }
}
