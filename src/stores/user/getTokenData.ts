import type { TokenData } from '../../contracts/tokenData.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { event } from '../../transport/event.ts'
import { RootStore } from '../RootStore.ts'
import { toTokenData } from './tokenData.ts'
import { UserStore } from './UserStore.ts'

/** Asks the service for the profile of who is signed in, and tells everybody. Answers null when nobody is. */
export async function getTokenData(): Promise<TokenData | null> {
  const { token } = RootStore.Get(UserStore)
  if (!token) return null
  try {
    const response = await fetch(apiUrl('/api/auth/profile'), {
      // The token names the user, and the cookie proves it.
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
