/** The signed-in user as the device remembers them. The session itself is the service's cookie. */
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

/** Begins every mirrored token. It says who is signed in and proves nothing. */
const sessionMarker = 'session:'

export const markerToken = (userId: string) => `${sessionMarker}${userId}`
