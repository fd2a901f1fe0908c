import { markerToken, type TokenData } from '../../contracts/accounts/tokenData.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'

/** Token data as responses and callback addresses contain it: most members may be missing. */
export type ReceivedToken = Partial<Omit<TokenData, 'user'>> & { user?: Partial<TokenData['user']> }

const emptyUser = { id: '', name: '', nickname: '', image: '', role: '', email: '' }

export const toTokenData = ({ user, ...received }: ReceivedToken): TokenData => ({
  token: '',
  expires: '',
  ...received,
  user: { ...emptyUser, ...user },
})

/** The user as the session endpoint returns them. */
export interface SessionUser {
  id: string
  name?: string | null
  email?: string | null
  image?: string | null
  role?: string | null
}

const week = 7 * 24 * 60 * 60 * 1000

/** Token data for a session whose real token is an HTTP-only cookie. */
export const tokenOfSession = ({ id, name, email, image, role }: SessionUser): TokenData => ({
  token: markerToken(id),
  user: {
    id,
    name: name || email || 'user',
    nickname: name || '',
    image: image || '',
    role: role || 'user',
    email: email || '',
  },
  expires: new Date(Date.now() + week).toISOString(),
})

/** The stored token data, for modules that `UserStore` imports itself. */
export const storedToken = (): Partial<TokenData> =>
  safeParse(deviceStorage.get('quenzoToken') ?? 'null') ?? {}
