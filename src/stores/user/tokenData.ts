import { markerToken, type TokenData } from '../../contracts/tokenData.ts'

/** What answers and addresses tell of a user who signs in: seldom all of it. */
export type ReceivedToken = Partial<Omit<TokenData, 'user'>> & { user?: Partial<TokenData['user']> }

const nobody = { id: '', name: '', nickname: '', image: '', role: '', email: '' }

export const toTokenData = ({ user, ...received }: ReceivedToken): TokenData => ({
  token: '',
  expires: '',
  ...received,
  user: { ...nobody, ...user },
})

/** A user as the session names them. */
export interface SessionUser {
  id: string
  name?: string | null
  email?: string | null
  image?: string | null
}

const week = 7 * 24 * 60 * 60 * 1000

/** What the device remembers of a session. The session itself is a cookie that no code can read. */
export const tokenOfSession = ({ id, name, email, image }: SessionUser): TokenData => ({
  token: markerToken(id),
  user: {
    id,
    name: name || email || 'user',
    nickname: name || '',
    image: image || '',
    role: 'user',
    email: email || '',
  },
  expires: new Date(Date.now() + week).toISOString(),
})
