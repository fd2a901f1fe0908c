/** The signed-in user, as stored on the device. The session itself is the service's cookie. */
export interface TokenData {
  token: string
  user: {
    id: string
    name: string
    nickname: string
    image: string
    role: string
    email: string
  }
  expires: string
  /** True while a sign-in waits for its one-time code. */
  requiresTwoFactor?: boolean
}

/** Prefix of the stored token, which names the user but grants no access. */
const sessionMarker = 'session:'

export const markerToken = (userId: string) => `${sessionMarker}${userId}`
